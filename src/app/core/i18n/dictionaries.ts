import type { AreaTexts } from './text-key';

export type Dictionary = Readonly<Record<string, string>>;

/** Folders of a language's further files, in the order in which a later text replaces an earlier one. */
const FOLDERS: Readonly<Record<keyof AreaTexts, true>> = {
  quor_mobile_app_base_lang: true,
  quor_mobile_app_social_business_lang: true,
  quor_mobile_app_social_events_lang: true,
  quor_mobile_app_crm_lang: true,
  quor_mobile_app_project_lang: true,
  quor_mobile_app_todo_lang: true,
  quor_mobile_app_helpdesk_lang: true,
};

/** A language's files: the texts of the shell and the sign-in screen, then the areas', which replace them. */
export const textFiles = (language: string): [first: string, ...areas: string[]] => [
  `./assets/i18n/${language}.json`,
  ...Object.keys(FOLDERS).map((folder) => `./assets/i18n/${folder}/${language}.json`),
];

/** Undefined where the file doesn't come. */
export async function readTexts(file: string): Promise<Dictionary | undefined> {
  try {
    return (await (await fetch(file)).json()) as Dictionary;
  } catch (error) {
    console.error(`No texts from ${file}`, error);
    return undefined;
  }
}
