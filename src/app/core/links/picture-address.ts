import type { LocalConfigProvider } from '../settings/local-config.provider';

export interface PictureOptions {
  /** "image" when missing. */
  field?: string;
  /** In full size when missing; the server keeps the proportions where a side is 0. */
  size?: readonly [width: number, height: number | undefined];
}

/** Where the server answers with a record's picture. */
export function pictureAddress(
  settings: LocalConfigProvider,
  model: string,
  id: number,
  { field = 'image', size }: PictureOptions = {},
): string {
  const ending = size ? `/${size[0]}x${size[1]}` : '';
  return `${settings.getServer()}/web/image/${model}/${id}/${field}${ending}`;
}
