import { isPicture } from '@core/links/frames';
import type { Text } from '@core/server/types';
import { CONFIG_INICIAL_SERVER_URL } from '../../../config';

/** The picture that a partner's cover properties name, where that is a path on the own server. */
export function coverPath(properties: Text): string | undefined {
  try {
    const { 'background-image': value } = JSON.parse(properties || '{}') as Record<string, string>;
    const path = value?.replace(/url\(|[)"']/gi, '').trim();
    if (!path || !/^\/(?![/\\])/.test(path)) return undefined;
    return isPicture(new URL(path, CONFIG_INICIAL_SERVER_URL)) ? path : undefined;
  } catch {
    return undefined;
  }
}
