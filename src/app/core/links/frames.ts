import { CONFIG_INICIAL_SERVER_URL, CONFIG_PLAYERS, CONFIG_SERVER_HOSTS, CONFIG_VIDEO_URL } from '../../../config';

// The native shells lend every frame that runs scripts some of their own powers, such as writing the app's cookies.

/** The player of the profiles' videos. Its frames get no storage, since the app's may be the same one. */
const OWN_PLAYER = `${CONFIG_VIDEO_URL}/embed/`;
/** Files that people have uploaded: a page among them must not run, or it would be the app. */
const OWN_FILES = `${CONFIG_INICIAL_SERVER_URL}/web/content/`;

/** What a frame with this address may do: nothing, unless it is a known player. */
export function sandboxOf(address: string): string {
  if (CONFIG_PLAYERS.some((player) => address.startsWith(player)))
    return 'allow-scripts allow-presentation allow-same-origin';
  return address.startsWith(OWN_PLAYER) ? 'allow-scripts allow-presentation' : '';
}

/** Has the browser load no other frames, which also holds where one of them leads elsewhere. */
export function blockForeignFrames(): void {
  const policy = document.createElement('meta');
  policy.httpEquiv = 'Content-Security-Policy';
  policy.content = `frame-src ${[...CONFIG_PLAYERS, OWN_PLAYER, OWN_FILES].join(' ')}`;
  document.head.append(policy);
}

/** Whether an address has encoded steps in its path: a `URL` leaves them in, and on the server they may lead elsewhere. */
export const hasSteps = (address: string): boolean => /^[^?#]*%(25)*(2[ef]|5c)/i.test(address);

/** Pictures of records and the files of the server's modules. */
const OWN_PICTURES = /^\/(web\/(image|content)(\/|$)|\w+\/static\/)/i;

/** Whether a text may show the picture at this address: at others of our server, to ask may be to act there. */
export function isPicture({ protocol, hostname, pathname }: URL): boolean {
  if (!/^(https?|data):$/.test(protocol)) return false;
  return !CONFIG_SERVER_HOSTS.includes(hostname) || (OWN_PICTURES.test(pathname) && !hasSteps(pathname));
}
