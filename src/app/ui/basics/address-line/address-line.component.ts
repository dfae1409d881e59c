import { Component, input } from '@angular/core';
import { IconComponent } from '../icon/icon.component';
import { type Address, AddressLinePipe } from './address-line';

/** A pin and an address, in the text style of what stands around it. Without an address the pin stands alone. */
@Component({
  selector: 'app-address-line',
  imports: [AddressLinePipe, IconComponent],
  template: `
    <app-icon name="location-outline" />
    <span>{{ address() | addressLine }}</span>
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--vq-space-2);
    }
    app-icon {
      width: 20px;
      height: 20px;
      color: var(--vq-act);
    }
    span {
      min-width: 0;
      overflow-wrap: anywhere;
    }
  `,
})
export class AddressLineComponent {
  readonly address = input.required<Address>();
}
