import type { TextKey } from '@core/i18n/text-key';
import type { Scope } from '@core/navigation/scope';
import type { IconName } from '../icon/icons';

/** A way into a screen. */
export interface TileLink {
  icon: IconName;
  /** Key of the label. */
  label: TextKey;
  address: string;
  scope?: Scope;
}

/** A tile that unfolds a list of further ways. */
export interface TileGroup extends Pick<TileLink, 'icon' | 'label'> {
  links: readonly TileLink[];
}

/** One row of a tile menu's table; its position there gives it its colour. */
export type Tile = (TileLink | TileGroup) & {
  /** The security group whose members see it; everybody does when missing. */
  right?: string;
  /** Hidden, it leaves its place empty; otherwise the following tiles move up. */
  keepsPlace?: boolean;
};
