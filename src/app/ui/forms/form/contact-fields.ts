import type { Contact, SocialLinks } from '@data/directory/records';
import type { FormFields } from './form-fields';

/** How to reach a person or a group. */
export const contactFields = {
  phone: { kind: 'tel', label: 'PROFILE_VIEW_LABEL_PHONE_PH' },
  email: { kind: 'email', label: 'PROFILE_VIEW_LABEL_EMAIL' },
  website: { kind: 'url', label: 'PROFILE_VIEW_LABEL_WEBSITE' },
  facebook: { kind: 'url', label: 'Facebook' },
  linkedin: { kind: 'url', label: 'Linkedin' },
  instagram: { kind: 'url', label: 'Instagram' },
  twitter: { kind: 'url', label: 'Twitter' },
} satisfies FormFields<Contact & SocialLinks>;

/** Which of it the others see. */
export const visibilityFields = {
  visible_address: { kind: 'switch', label: 'GENERIC_GROUP_EDIT_LABEL_SHOWADDRESS' },
  visible_phone: { kind: 'switch', label: 'GENERIC_GROUP_EDIT_LABEL_SHOWPHONE' },
  visible_email: { kind: 'switch', label: 'GENERIC_GROUP_EDIT_LABEL_SHOWEMAIL' },
  visible_website: { kind: 'switch', label: 'GENERIC_GROUP_EDIT_LABEL_SHOWWEBSITE' },
} satisfies FormFields<Contact>;
