import { CONFIG_SERVER_HOSTS } from '../../../config';

/**
 * A link of the server as a path on it, with what can name a record; empty for another site's. A host name, or a value
 * that has nothing to do with the record, may hold a "-" or a "/", behind which a record's number would be looked for.
 */
export function ownLink(text: string): string {
  const [, host, path] = /^[^/?#]*\/\/([^/?#]*)(.*)$/s.exec(withScheme(text.trim())) ?? ['', '', text];
  if (host && !isOwn(host)) return '';
  const [, place = '', sign = '', values = ''] = /^([^?#]*)([?#]?)(.*)$/s.exec(path!.trim()) ?? [];
  const telling = values.split(/[?&#]/).filter((value) => !/[-/]/.test(value));
  return telling.some((value) => value.startsWith('id=')) ? place + sign + telling.join('&') : place;
}

/** "velquin.example/groups/12" names a host too. */
const withScheme = (text: string) => (/^[^/?#:]+\.[^/?#:]+(:\d+)?\//.test(text) ? `//${text}` : text);

function isOwn(authority: string): boolean {
  const host = authority.replace(/^.*@/, '').replace(/:\d*$/, '').toLowerCase();
  return CONFIG_SERVER_HOSTS.some((own) => host === own || host.endsWith(`.${own}`));
}
