import { Component, computed, input } from '@angular/core';

/** An e-mail address that breaks before its "@" where it is too long for a line. */
@Component({
  selector: 'app-mail-address',
  template: `{{ parts()[0] }}<wbr />{{ parts()[1] }}`,
})
export class MailAddressComponent {
  readonly address = input.required<string>();

  protected readonly parts = computed(() => this.address().split(/(?=@)(.*)/));
}
