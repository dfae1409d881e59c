/*
 * Draws the card of the group behind a service: picture and name on top, then one row per way to
 * reach it. The rows are computed from the provider as pairs of an icon and a text, and the
 * template repeats over them. The icon also serves as the key by which a row is tracked, so two
 * rows must not share one.
 */
import { Component, computed, inject, input } from '@angular/core';
import { GroupsDataService } from '@data/directory/groups-data.service';
import type { ServiceOwner } from '@data/directory/services.models';
import { addressLine } from '@ui/basics/address-line/address-line';
import { NoFalsePipe } from '@ui/basics/filters/no-false.pipe';
import { IconComponent } from '@ui/basics/icon/icon.component';
import type { IconName } from '@ui/basics/icon/icons';
import { InsteadDirective } from '@ui/basics/picture/instead.directive';

/** The card of the group that offers a service. */
@Component({
  selector: 'service-provider',
  imports: [IconComponent, InsteadDirective, NoFalsePipe],
  template: `
    <h2>
      <img alt="" instead="assets/imgs/placeholder.svg" [src]="picture()" />
      {{ provider().display_name }}
    </h2>
    @for (line of lines(); track line[0]) {
      <p>
        <app-icon [name]="line[0]" />
        {{ line[1] | noFalse }}
      </p>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--vq-space-2);
      margin-top: var(--vq-space-4);
      padding: var(--vq-space-4);
      border: var(--vq-line);
      border-radius: var(--vq-radius-m);
      box-shadow: var(--vq-shadow-card);
      font: var(--vq-detail);
    }
    h2,
    p {
      display: flex;
      gap: var(--vq-space-3);
    }
    h2 {
      align-items: center;
      margin-bottom: var(--vq-space-1);
      color: var(--vq-act);
      font: var(--vq-head);
    }
    img {
      flex: none;
      width: 56px;
      height: 56px;
      border-radius: 50%;
      background: var(--vq-fill);
    }
    app-icon {
      width: 20px;
      height: 20px;
      color: var(--vq-act);
    }
  `,
})
export class ServiceProviderComponent {
  private readonly groups = inject(GroupsDataService);

  /**
   * The owner must be given in full: its id leads to the picture, and its name, phone, address,
   * mail and website fill the card.
   */
  readonly provider = input.required<ServiceOwner>();

  /**
   * Depends on the provider's id. If the image can't be shown, the `instead` attribute in the
   * template names the placeholder.
   */
  protected readonly picture = computed(() => this.groups.getGroupsImg(this.provider().id, 200, 175));
  /**
   * The order here is the order on the card. A row is kept even if its value is false, as
   * `noFalse` works on the text alone and the icon stays. To drop empty rows, filter this list.
   */
  protected readonly lines = computed((): [IconName, string | false][] => {
    // Read once, so that the four rows come from the same provider.
    const provider = this.provider();
    return [
      ['call-outline', provider.phone],
      ['location-outline', addressLine(provider)],
      ['mail-outline', provider.email],
      ['globe-outline', provider.website],
    ];
  });
}
