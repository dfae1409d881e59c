import { CONFIG_INICIAL_SERVER_URL, CONFIG_PLAYERS, CONFIG_VIDEO_URL } from '../../../config';

// The native shells lend every frame that runs scripts some of their own powers, such as writing the app's cookies.

/** Our own sites; their frames get no storage, since the app's may be the same one. */
const OWN_SITES = [`${CONFIG_VIDEO_URL}/`, `${CONFIG_INICIAL_SERVER_URL}/`];

/** What a frame with this address may do: nothing, unless it is a known player or the server's own page. */
export function sandboxOf(address: string): string {
  const isOneOf = (sites: readonly string[]) => sites.some((site) => address.startsWith(site));
  if (isOneOf(CONFIG_PLAYERS)) return 'allow-scripts allow-presentation allow-same-origin';
  return isOneOf(OWN_SITES) ? 'allow-scripts allow-presentation' : '';
}

/** Has the browser load frames of the same sites only, which also holds where one of them leads elsewhere. */
export function blockForeignFrames(): void {
  const policy = document.createElement('meta');
  policy.httpEquiv = 'Content-Security-Policy';
  policy.content = `frame-src ${[...CONFIG_PLAYERS, ...OWN_SITES].join(' ')}`;
  document.head.append(policy);
}
