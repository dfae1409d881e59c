/*
 * Gathers the SVG texts of the icons under the names by which templates ask for them: the app's
 * own drawings, which the `text` loader turns into strings, and a choice from Ionicons.
 * `IconComponent` takes just the type from here at build time and loads the texts with a dynamic
 * import; a static import of `icons` in code that starts with the app would pull them all into its
 * first download. It cuts off whatever precedes `<svg`, so both kinds can be stored as they come.
 */
import {
  addCircleOutline,
  arrowBackOutline,
  chevronDown,
  chevronUp,
  exitOutline,
  eyeOffOutline,
  eyeOutline,
  informationCircleOutline,
  keyOutline,
  mailOutline,
  menuOutline,
  openOutline,
  personOutline,
  settingsOutline,
} from 'ionicons/icons';
import business from '../../../assets/icon/business-custom.svg' with { loader: 'text' };
import events from '../../../assets/icon/events-custom.svg' with { loader: 'text' };
import groups from '../../../assets/icon/groups-custom.svg' with { loader: 'text' };
import home from '../../../assets/icon/home-custom.svg' with { loader: 'text' };
import humangreeting from '../../../assets/icon/humangreeting-custom.svg' with { loader: 'text' };
import organizations from '../../../assets/icon/organizations-custom.svg' with { loader: 'text' };
import products from '../../../assets/icon/products-custom.svg' with { loader: 'text' };
import professionals from '../../../assets/icon/professionals-custom.svg' with { loader: 'text' };
import qr from '../../../assets/icon/qr-custom.svg' with { loader: 'text' };
import users from '../../../assets/icon/users-custom.svg' with { loader: 'text' };
import wall from '../../../assets/icon/wall-custom.svg' with { loader: 'text' };

/** Every icon that a screen may name; one that is missing here is a build error there. */
export const icons = {
  'business-custom': business,
  'events-custom': events,
  'groups-custom': groups,
  'home-custom': home,
  'humangreeting-custom': humangreeting,
  'organizations-custom': organizations,
  'products-custom': products,
  'professionals-custom': professionals,
  'qr-custom': qr,
  'users-custom': users,
  'wall-custom': wall,

  'add-circle-outline': addCircleOutline,
  'arrow-back-outline': arrowBackOutline,
  'chevron-down': chevronDown,
  'chevron-up': chevronUp,
  'exit-outline': exitOutline,
  'eye-off-outline': eyeOffOutline,
  'eye-outline': eyeOutline,
  'information-circle-outline': informationCircleOutline,
  'key-outline': keyOutline,
  'mail-outline': mailOutline,
  'menu-outline': menuOutline,
  'open-outline': openOutline,
  'person-outline': personOutline,
  'settings-outline': settingsOutline,
} satisfies Record<string, string>;

/**
 * Follows the keys above, so a new icon needs no more than its entry there. This works because
 * `satisfies` checks the values without widening the keys; with a `Record<string, string>`
 * annotation this would be plain `string`.
 */
export type IconName = keyof typeof icons;
