/*
 * Keeps outgoing mails in memory instead of delivering them, and renders them as a page. Callers
 * hand over a mail without a date, and send stamps it. The list is lost when the process ends.
 */
import { escaped } from '../http/html.ts';

export interface Mail {
  to: string;
  subject: string;
  text: string;
  /** An address on this server. */
  link?: string;
  date: string;
}

/** Mails that a real server would have sent. */
export class Mails {
  readonly sent: Mail[] = [];

  send(mail: Omit<Mail, 'date'>): void {
    // Adding at the front keeps the list newest first, which page relies on.
    this.sent.unshift({ ...mail, date: new Date().toISOString() });
  }

  /** The mails as a page, newest first. */
  page(): string {
    // Each value is escaped because subjects and addresses may hold markup characters.
    const items = this.sent.map(
      ({ to, subject, text, link, date }) => `<article>
<h2>${escaped(subject)}</h2>
<p><small>${escaped(to)}, ${escaped(date.slice(0, 16).replace('T', ' '))} UTC</small></p>
<p>${escaped(text)}</p>
${link ? `<p><a href="${escaped(link)}">${escaped(link)}</a></p>` : ''}
</article>`,
    );
    return `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>Mails</title>
<style>body{font:16px/1.5 system-ui;max-width:40rem;margin:2rem auto;padding:0 1rem}article{border-top:1px solid #ccc}h2{font-size:1.1rem}a{overflow-wrap:anywhere}</style>
<h1>Mails</h1>
${items.join('\n') || '<p>No mails yet.</p>'}
</html>`;
  }
}
