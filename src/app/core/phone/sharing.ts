import { inject, Injectable } from '@angular/core';
import { CONFIG_WHATSAPP_URL } from '../../../config';
import { Phone } from './phone';

export interface Shared {
  text: string;
  link?: string;
}

/**
 * Shares texts and links through the user's other apps. Each operation is done when the share was handed over, and
 * rejects when the phone has no app for it.
 */
@Injectable({ providedIn: 'root' })
export class Sharing {
  private readonly phone = inject(Phone);

  /** Facebook takes a link only, and shows the text where it can: without a link, the text is taken for one. */
  facebook({ text, link }: Shared): Promise<void> {
    const query: Record<string, string> = link ? { u: link, quote: text } : { u: text };
    return this.share('facebook', { text, link }, `https://www.facebook.com/sharer/sharer.php?${queryOf(query)}`);
  }

  twitter({ text, link }: Shared): Promise<void> {
    const query: Record<string, string> = link ? { text, url: link } : { text };
    return this.share('twitter', { text, link }, `https://twitter.com/intent/tweet?${queryOf(query)}`);
  }

  whatsapp({ text, link }: Shared): Promise<void> {
    const query = queryOf({ text: link ? `${text}\n${link}` : text });
    const address = this.phone.isPhone ? `whatsapp://send?${query}` : `${CONFIG_WHATSAPP_URL}/send?${query}`;
    return this.share('whatsapp', { text, link }, address);
  }

  /** A mail without recipients. Rejects, and opens nothing, when the phone can't send mail. */
  mail(subject: string, text: string): Promise<void> {
    const body = text.replace(/\r?\n/g, '\r\n');
    return this.share('mail', { subject, text }, `mailto:?${queryOf({ subject, body })}`);
  }

  private share(target: string, shared: object, address: string): Promise<void> {
    return this.phone.handOver(
      { kind: 'share', target, ...shared, address },
      async () => (await import('./native-link')).openInApp(address),
      () => (target === 'mail' ? window.location.assign(address) : window.open(address, '_blank', 'noopener')),
    );
  }
}

/** Blanks as "%20": mail clients show a "+" as it stands. */
function queryOf(values: Record<string, string>): string {
  return Object.entries(values)
    .map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
    .join('&');
}
