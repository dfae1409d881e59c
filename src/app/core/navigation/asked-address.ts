import { CONFIG_PAGE_BACKEND_START } from '../../../config';
import { platformName } from '../phone/phone';
import { pathOf } from './directions';

export const isStartPage = (address: string) =>
  [CONFIG_PAGE_BACKEND_START, `${CONFIG_PAGE_BACKEND_START}/wall-list`].includes(pathOf(address));

/** The screen that a browser has opened or reloaded, unless it is the start page. A phone always starts there. */
export function askedAddress(): string | undefined {
  const address = location.pathname + location.search;
  return platformName() === 'web' && address.startsWith('/app/') && !isStartPage(address) ? address : undefined;
}
