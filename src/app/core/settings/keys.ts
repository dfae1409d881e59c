/** Keys of the device's key-value store. */
export const STORAGE_KEY_LANG = 'lang';
/** The user's name follows. */
export const STORAGE_KEY_CHOSEN_LANG = 'chosenlang-';
export const STORAGE_KEY_SERVER = 'server';
export const STORAGE_KEY_USER = 'user';
export const STORAGE_KEY_PASS = 'pass';
/** Stands from a sign-out until the server has ended the session. */
export const STORAGE_KEY_LEAVING = 'leaving';
export const STORAGE_KEY_DB = 'db';
export const STORAGE_KEY_NOTIFICATIONS = 'notifications';
export const STORAGE_KEY_USER_CONTEXT = 'user_context';
export const STORAGE_KEY_OBJECT_NOTIFICATIONTOKEN = 'objectnotificationtoken';
export const storageKeyNumberAutoUserServerGetInfo = 'objectnumeruserserverget';
export const STORAGE_KEY_NUMBER_AUTODECREMENT = 'autodecrement';
export const THEME_KEY = 'app-theme-darkmode';
export const storageKeyObject_positionRecovery = 'objectpositionrecovery';
/** @public Reserved for work without a line. */
export const storageKeyFlag_Offline = 'flagoffline';

/** What the to-do home was left with: each list's filter, grouping and order. */
export const storageKeyObjectFilterNotebook = 'objectfilternotebook';
export const storageKeyObjectGroupNotebook = 'objectgroupnotebook';
export const storageKeyObjectOrderNotebook = 'objectordernotebook';
export const storageKeyObjectFilterTask = 'objectfiltertask';
export const storageKeyObjectGroupTask = 'objectgrouptask';
export const storageKeyObjectOrderTask = 'objectordertask';
export const storageKeyObjectFilterReview = 'objectfilterreview';
export const storageKeyObjectGroupReview = 'objectgroupreview';
export const storageKeyObjectOrderReview = 'objectorderreview';
export const STORAGE_KEYS_OF_LISTS = [
  storageKeyObjectFilterNotebook,
  storageKeyObjectGroupNotebook,
  storageKeyObjectOrderNotebook,
  storageKeyObjectFilterTask,
  storageKeyObjectGroupTask,
  storageKeyObjectOrderTask,
  storageKeyObjectFilterReview,
  storageKeyObjectGroupReview,
  storageKeyObjectOrderReview,
];
