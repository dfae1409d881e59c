import { booleanAttribute, Component, computed, inject, input } from '@angular/core';
import { injectTranslate } from '@core/i18n/inject-translate';
import { TranslatePipe } from '@core/i18n/translate';
import { UtilsService } from '@core/links/utils.service';
import type { Contact, SocialLinks } from '@data/directory/records';
import { addressLine } from '@ui/basics/address-line/address-line';
import { ConfirmService } from '@ui/basics/confirm/confirm.service';
import { IconComponent } from '@ui/basics/icon/icon.component';

const NETWORKS = [
  { field: 'facebook', name: 'Facebook', icon: 'logo-facebook' },
  { field: 'linkedin', name: 'LinkedIn', icon: 'logo-linkedin' },
  { field: 'twitter', name: 'Twitter', icon: 'logo-twitter' },
  { field: 'instagram', name: 'Instagram', icon: 'logo-instagram' },
] as const;

/** How to reach a profile's owner, as far as the owner's four switches show it. */
@Component({
  selector: 'profile-contact',
  imports: [IconComponent, TranslatePipe],
  templateUrl: './profile-contact.component.html',
  styleUrl: './profile-contact.component.css',
})
export class ProfileContactComponent {
  private readonly dialogs = inject(ConfirmService);
  private readonly translate = injectTranslate();
  protected readonly links = inject(UtilsService);

  readonly record = input.required<Partial<Contact & SocialLinks>>();
  /** The row of social networks. */
  readonly networks = input(false, { transform: booleanAttribute });
  /** A tap on the address asks for the map. */
  readonly map = input(false, { transform: booleanAttribute });

  protected readonly allNetworks = NETWORKS;
  protected readonly address = computed(() => this.record().visible_address && addressLine(this.record()));

  /** No record tells its point on a map. */
  protected onClick_Map(): void {
    void this.dialogs.notice(`${this.translate('COMUN_ALERT')}!`, this.translate('MAPS_DIALOG_NOGEO'));
  }
}
