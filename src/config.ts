import { isDevMode } from '@angular/core';

/** Short name of the app. */
export const CONFIG_APPNAME = 'velquin';
/** Name of the local database. */
export const CONFIG_DBNAME = 'velquindb';
/** Signing out empties the local database, all but the saved server instances. */
export const CONFIG_CLEAN_DATA = true;
/** The server's address is fixed by the build: a stored one is ignored. */
export const CONFIG_FIXED_SERVER: boolean = true;
/** Scheme and host of the server, to which paths are appended; without the build setting, the page's own. */
export const CONFIG_INICIAL_SERVER_URL: string = VELQUIN_SERVER ? new URL(VELQUIN_SERVER).origin : location.origin;
/** Addresses on these hosts and their subdomains are the server's own: the app opens the records that they name. */
export const CONFIG_SERVER_HOSTS: readonly string[] = [new URL(CONFIG_INICIAL_SERVER_URL).hostname];
export const CONFIG_THEME_STATUSBAR_COLOR_LIGHT = '#2e3552';
export const CONFIG_THEME_STATUSBAR_COLOR_DARK = '#2e3552';
export const CONFIG_PAGE_LOGIN = '/login';
/** Where a signed-in user starts. */
export const CONFIG_PAGE_BACKEND_START = '/app/wall';
/** @public Reserved for work without a line. */
export const CONFIG_OFFLINE_SAVEINFO = true;
/** Whether the chats and the notifications start with the guest notice. */
export const CONFIG_NEED_LOGIN = false;
/** @public Reserved for work without a line. */
export const CONFIG_OFFLINE_AUTOSAVE = false;
/** Passphrase of the stored password. Must stay the same across builds, or stored passwords can't be read any more. */
export const CONFIG_SECRETKEY: string = VELQUIN_SECRET_KEY || developmentKey();
/** @public Reserved for updates outside the stores. */
export const CONFIG_UPDATE_URL_ANDROID = '';
/** @public The same on iOS. */
export const CONFIG_UPDATE_URL_IOS = '';
/** The server also has a website whose language follows the app's. */
export const CONFIG_HAS_WEBSITE: boolean = false;
/** After a sign-in the app takes over the server user's language. */
export const CONFIG_CHANGE_WEBSITE_LANG: boolean = true;
/** Each refresh of the user record asks which of `CONFIG_USER_GRUPS` the user holds. */
export const CONFIG_USER_GROUPS_SUPPORT: boolean = true;
/** One request for all groups; else one for each. */
export const CONFIG_USER_GROUPS_SUPPORT_MODERN: boolean = true;
/** Sent with every sign-in, so that the server can refuse an app that is too old. */
export const CONFIG_MINIMUM_ALLOWED_VERSION = '2.1.3';
/** The app's pages in the stores. */
export const ANDROID_URL = 'https://get.velquin.example/android';
export const IOS_URL = 'https://get.velquin.example/ios';
/** Web address that opens a chat with a phone number; "/send?phone=" follows. */
export const CONFIG_WHATSAPP_URL = 'https://api.whatsapp.com';
/** Scheme and host of the player for the profiles' videos; "/embed/" follows. The stand-in server has its own. */
export const CONFIG_VIDEO_URL: string = VELQUIN_SERVER ? 'https://www.youtube-nocookie.com' : location.origin;
/** What the addresses of other sites' players begin with; only these play in posts and minutes. */
export const CONFIG_PLAYERS: readonly string[] = [
  'https://www.youtube.com/embed/',
  'https://www.youtube-nocookie.com/embed/',
  'https://player.vimeo.com/video/',
  'https://www.dailymotion.com/embed/',
];
/** The site on which an event's hashtag is followed. */
export const CONFIG_TWITTER_URL = 'https://twitter.com';

export const USER_GROUP_APPROVAL_MANAGER = 'multi_approval_flow.group_flow_manager';
export const USER_GROUP_APPROVAL_MANAGER_ADVANCED = 'multi_approval_flow.group_flow_manager_advanced';
export const USER_GROUP_ACCOUNT_INVOICE = 'account.group_account_invoice';
export const USER_GROUP_ACCOUNT_USER = 'account.group_account_user';
export const USER_GROUP_ACCOUNT_MANAGER = 'account.group_account_manager';
export const USER_GROUP_PURCHASE_USER = 'purchase.group_purchase_user';
export const USER_GROUP_PURCHASE_MANAGER = 'purchase.group_purchase_manager';
export const USER_GROUP_SALE_SALESMAN = 'sales_team.group_sale_salesman';
export const USER_GROUP_SALE_SALESMAN_ALLLEADS = 'sales_team.group_sale_salesman_all_leads';
export const USER_GROUP_SALE_MANAGER = 'sales_team.group_sale_manager';
export const USER_GROUP_STOCK_USER = 'stock.group_stock_user';
export const USER_GROUP_STOCK_MANAGER = 'stock.group_stock_manager';
export const USER_GROUP_PROJECT_USER = 'project.group_project_user';
export const USER_GROUP_PROJECT_MANAGER = 'project.group_project_manager';
export const USER_GROUP_PROJECT_MANAGER_YOURDOCS = 'multi_project.group_project_manager_yourdocs';
export const USER_GROUP_HELPDESK_USER = 'helpdesk.group_helpdesk_user';
export const USER_GROUP_HELPDESK_MANAGER = 'helpdesk.group_helpdesk_manager';
export const USER_GROUP_HELPDESK_USER_YOURDOCS = 'helpdesk.group_helpdesk_user_your_documents';
export const USER_GROUP_GRAVON_COMPANY_ADMIN = 'generic_group.group_generic_company_admin';
export const USER_GROUP_GRAVON_GROUP_ADMIN = 'gravon.group_generic_group_admin';
export const USER_GROUP_GRAVON_CLUB_ADMIN = 'gravon.group_generic_club_admin';
export const USER_GROUP_EVENT_MANAGER = 'event.group_event_manager';
export const USER_GROUP_EVENT_USER = 'event.group_event_user';

/** The security groups asked for at each refresh of the user record, in the order in which they are sent. */
export const CONFIG_USER_GRUPS: readonly string[] = [
  USER_GROUP_APPROVAL_MANAGER,
  USER_GROUP_APPROVAL_MANAGER_ADVANCED,
  USER_GROUP_ACCOUNT_INVOICE,
  USER_GROUP_ACCOUNT_USER,
  USER_GROUP_ACCOUNT_MANAGER,
  USER_GROUP_PURCHASE_USER,
  USER_GROUP_PURCHASE_MANAGER,
  USER_GROUP_SALE_SALESMAN,
  USER_GROUP_SALE_SALESMAN_ALLLEADS,
  USER_GROUP_SALE_MANAGER,
  USER_GROUP_STOCK_USER,
  USER_GROUP_STOCK_MANAGER,
  USER_GROUP_PROJECT_USER,
  USER_GROUP_PROJECT_MANAGER,
  USER_GROUP_PROJECT_MANAGER_YOURDOCS,
  USER_GROUP_HELPDESK_USER,
  USER_GROUP_HELPDESK_MANAGER,
  USER_GROUP_HELPDESK_USER_YOURDOCS,
  USER_GROUP_GRAVON_COMPANY_ADMIN,
  USER_GROUP_GRAVON_GROUP_ADMIN,
  USER_GROUP_GRAVON_CLUB_ADMIN,
  USER_GROUP_EVENT_MANAGER,
  USER_GROUP_EVENT_USER,
];

function developmentKey(): string {
  if (!isDevMode())
    console.warn('Built without VELQUIN_SECRET_KEY: stored passwords are encrypted with the development key.');
  return 'DevelopmentKeyOfVelquin00';
}
