import { inject, Injectable } from '@angular/core';
import { CONFIG_WHATSAPP_URL } from '../../../config';
import { SystemBrowser } from '../phone/system-browser';
import { SystemLinks } from '../phone/system-links';

type Field = string | false | null | undefined;

/** People write a name before it, or another one after it. */
const MAIL_ADDRESS = /[^\s<>()",;:@]+@[^\s<>()",;:@?&%/]+/;
/** Ends before a word or another number. A slash may stand behind the area code, and capitals for digits: "1800 PAN". */
const PHONE_NUMBER = /[+*]?(?:\d[\d\s().\p{Pd}]{0,5}\/\s*)?\d(?:[\d\s().*\p{Pd}\p{Cf}]|[A-Z](?![a-z]))*/u;

/** Opens what lies outside the app; a missing address or number does nothing. */
@Injectable({ providedIn: 'root' })
export class UtilsService {
  private readonly browser = inject(SystemBrowser);
  private readonly system = inject(SystemLinks);

  openLink_Web(address: Field): void {
    const text = address && address.trim();
    if (text) void this.browser.open(/^https?:\/\//i.test(text) ? text : `https://${text}`);
  }

  openLink_SocialNetworkLink(address: Field): void {
    this.openLink_Web(address);
  }

  /** What else stands in the field would fill in the mail, or send it to further people unseen. */
  openLink_Mail(address: Field): void {
    if (!address) return;
    const first = MAIL_ADDRESS.exec(address)?.[0] ?? address;
    void this.system.open(`mailto:${encodeURIComponent(first).replaceAll('%40', '@')}`);
  }

  openLink_Phone(number: Field): void {
    const first = firstNumber(number);
    if (first) void this.system.open(`tel:${first}`);
  }

  /** Takes a number in international form, with or without its plus sign. */
  openLink_Whatsapp(number: Field): void {
    const digits = firstNumber(number).replace(/^\+/, '');
    if (digits) this.openLink_Web(`${CONFIG_WHATSAPP_URL}/send?phone=${encodeURIComponent(digits)}`);
  }

  /** Colour of a network's icon on a profile: it stands out where the profile has the link. */
  getSocialNetworkIconColor(value: unknown): 'accent' | 'medium' {
    return value ? 'accent' : 'medium';
  }
}

/** A dialler would take the digits of all that stands in the field for one number. Capitals behind a whole one are a word. */
function firstNumber(field: Field): string {
  const signs = PHONE_NUMBER.exec(field || '')?.[0].replace(/[^+*\dA-Z]/g, '') ?? '';
  return signs.replace(/(\d{7})[A-Z].*/, '$1');
}
