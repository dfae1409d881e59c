import { Component, computed, input } from '@angular/core';

/** An e-mail address that breaks before its "@" or a dot where it is too long for a line. */
@Component({
  selector: 'app-mail-address',
  template: `
    @for (part of parts(); track $index) {
      <span>{{ part }}<wbr /></span>
    }
  `,
})
export class MailAddressComponent {
  readonly address = input.required<string>();

  protected readonly parts = computed(() => this.address().split(/(?=[@.])/));
}
