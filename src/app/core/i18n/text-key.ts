import type first from '../../../assets/i18n/es.json';
import type base from '../../../assets/i18n/quor_mobile_app_base_lang/es.json';
import type crm from '../../../assets/i18n/quor_mobile_app_crm_lang/es.json';
import type helpdesk from '../../../assets/i18n/quor_mobile_app_helpdesk_lang/es.json';
import type project from '../../../assets/i18n/quor_mobile_app_project_lang/es.json';
import type business from '../../../assets/i18n/quor_mobile_app_social_business_lang/es.json';
import type events from '../../../assets/i18n/quor_mobile_app_social_events_lang/es.json';
import type todo from '../../../assets/i18n/quor_mobile_app_todo_lang/es.json';

/** The areas' texts, by their folder. */
export interface AreaTexts {
  quor_mobile_app_base_lang: typeof base;
  quor_mobile_app_social_business_lang: typeof business;
  quor_mobile_app_social_events_lang: typeof events;
  quor_mobile_app_crm_lang: typeof crm;
  quor_mobile_app_project_lang: typeof project;
  quor_mobile_app_todo_lang: typeof todo;
  quor_mobile_app_helpdesk_lang: typeof helpdesk;
}

/** Names that are the same in every language, and stand for themselves. */
type ProperName = 'Facebook' | 'Instagram' | 'Linkedin' | 'Twitter';

/** The name of one of the app's texts: a label that the dictionaries lack does not compile. */
export type TextKey =
  keyof typeof first | { [Folder in keyof AreaTexts]: keyof AreaTexts[Folder] }[keyof AreaTexts] | ProperName;
