import type { Text } from '@core/server/types';

/** The picture that a partner's cover properties name, where that is a path on the own server. */
export function coverPath(properties: Text): string | undefined {
  try {
    const { 'background-image': value } = JSON.parse(properties || '{}') as Record<string, string>;
    const path = value?.replace(/url\(|[)"']/gi, '').trim();
    return path && /^\/(?![/\\])/.test(path) ? path : undefined;
  } catch {
    return undefined;
  }
}
