import { inject, Injectable } from '@angular/core';
import { CONFIG_WHATSAPP_URL } from '../../../config';
import { SystemBrowser } from '../phone/system-browser';
import { SystemLinks } from '../phone/system-links';

type Field = string | false | null | undefined;

/** Opens what lies outside the app; a missing address or number does nothing. */
@Injectable({ providedIn: 'root' })
export class UtilsService {
  private readonly browser = inject(SystemBrowser);
  private readonly system = inject(SystemLinks);

  openLink_Web(address: Field): void {
    if (address) void this.browser.open(/^https?:\/\//i.test(address) ? address : `https://${address}`);
  }

  openLink_SocialNetworkLink(address: Field): void {
    this.openLink_Web(address);
  }

  /** What others have written behind the address would fill in the mail, or send it to further people unseen. */
  openLink_Mail(address: Field): void {
    if (address) void this.system.open(`mailto:${encodeURIComponent(address).replaceAll('%40', '@')}`);
  }

  openLink_Phone(number: Field): void {
    if (number) void this.system.open(`tel:${number}`);
  }

  /** Takes a number in international form, with or without its plus sign. */
  openLink_Whatsapp(number: Field): void {
    if (!number) return;
    const digits = number.replace(/^\+/, '').replace(/[\s-]/g, '');
    this.openLink_Web(`${CONFIG_WHATSAPP_URL}/send?phone=${encodeURIComponent(digits)}`);
  }

  /** Colour of a network's icon on a profile: it stands out where the profile has the link. */
  getSocialNetworkIconColor(value: unknown): 'accent' | 'medium' {
    return value ? 'accent' : 'medium';
  }
}
