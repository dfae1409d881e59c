/*
 * Defines the lines of the side menu as constant data in two lists: a general one for every user,
 * and a management one filtered by security group. Lines with pages unfold into further entries;
 * the sales and purchases ones are converted from the tile links, so both menus share one source.
 * The entries are created once and handed out as the same objects, which the menu component relies
 * on when it compares them.
 */
import type { TextKey } from '@core/i18n/text-key';
import type { IconName } from '@ui/basics/icon/icons';
import { PURCHASES_LINKS, SALES_LINKS } from '@ui/basics/tile-menu/erp-links';
import type { TileLink } from '@ui/basics/tile-menu/tile';
import {
  USER_GROUP_HELPDESK_USER,
  USER_GROUP_PROJECT_USER,
  USER_GROUP_PURCHASE_USER,
  USER_GROUP_SALE_SALESMAN,
} from '../../config';

/** One line of the side menu: opens its address, or unfolds its own entries. */
export interface SideMenuEntry {
  /** Key of the label. */
  title: TextKey;
  icon: IconName;
  url?: string;
  /**
   * An entry here has either a url or pages. One without a url is never marked as the current
   * screen, and can be recognised as current only through its pages.
   */
  pages?: readonly SideMenuEntry[];
  /** Stands out in the colour of links. */
  highlight?: boolean;
}

const SUBMENU_CATALOGUE: readonly SideMenuEntry[] = [
  { title: 'MENU_ITEM_BUSINESS', url: '/app/business/business', icon: 'business-custom' },
  { title: 'MENU_ITEM_PRODUCTS', url: '/app/services/services', icon: 'products-custom' },
  { title: 'MENU_ITEM_PROFESSIONALS', url: '/app/professionals/professionals', icon: 'professionals-custom' },
  { title: 'MENU_ITEM_ORGANIZATIONS', url: '/app/organizations/organizations', icon: 'organizations-custom' },
  { title: 'MENU_ITEM_GROUPS', url: '/app/groups/groups', icon: 'groups-custom' },
];

/**
 * Renames a tile's label to title and its address to url. Anything else the tile carries is
 * dropped.
 */
const entryOf = ({ label, address, icon }: TileLink): SideMenuEntry => ({ title: label, url: address, icon });
const SUBMENU_ERP_SALES = SALES_LINKS.map(entryOf);
const SUBMENU_ERP_PURCHASES = PURCHASES_LINKS.map(entryOf);

/**
 * The component remembers unfolded entries by identity, so building these objects anew on each
 * call would fold them again.
 */
export const GENERAL_ENTRIES: readonly SideMenuEntry[] = [
  { title: 'MENU_ITEM_CATALOGUE', icon: 'home-custom', pages: SUBMENU_CATALOGUE },
  { title: 'MENU_ITEM_EVENTS', url: '/app/my-events/my-events', icon: 'events-custom' },
  { title: 'PROFILE_VIEW_LABEL_COMMUNITY', url: '/app/community/community', icon: 'users-custom' },
  { title: 'PROFILE_TITLE', url: '/app/profile/profile-view', icon: 'person-circle-outline' },
  {
    title: 'BUSINESS_CONFIG',
    url: '/app/genericgroups/my-genericgroups-config',
    icon: 'business-custom',
    highlight: true,
  },
  { title: 'REQUEST_TITLE', url: '/app/network-orders/network-orders', icon: 'humangreeting-custom', highlight: true },
  { title: 'COMUN_CONTACT', url: '/app/info', icon: 'information-circle-outline' },
];

/**
 * An entry without a group is meant for everyone. The order here is the order on screen.
 */
const MANAGEMENT_ENTRIES: readonly (SideMenuEntry & { group?: string })[] = [
  { title: 'MENU_ITEM_EVENTS', url: '/app/events', icon: 'events-custom' },
  { title: 'MENU_ITEM_TODO', url: '/app/todo', icon: 'document-text-outline' },
  { title: 'MENU_ITEM_HELPDESK', url: '/app/helpdesks', icon: 'help-buoy-outline', group: USER_GROUP_HELPDESK_USER },
  { title: 'MENU_ITEM_PROJECTS', url: '/app/projects', icon: 'flask-outline', group: USER_GROUP_PROJECT_USER },
  { title: 'MENU_ITEM_SALES', icon: 'card-outline', pages: SUBMENU_ERP_SALES, group: USER_GROUP_SALE_SALESMAN },
  { title: 'MENU_ITEM_PURCHASES', icon: 'cart-outline', pages: SUBMENU_ERP_PURCHASES, group: USER_GROUP_PURCHASE_USER },
];

/** The entries of the management segment for a user who belongs to some security groups. */
export function managementEntries(belongs: (group: string) => boolean): readonly SideMenuEntry[] {
  return MANAGEMENT_ENTRIES.filter(({ group }) => !group || belongs(group));
}
