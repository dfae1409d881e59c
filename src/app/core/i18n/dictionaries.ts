type Dictionary = Record<string, string>;

/** Folders of a language's further files, in the order in which a later text replaces an earlier one. */
const FOLDERS = [
  'quor_mobile_app_base_lang',
  'quor_mobile_app_social_business_lang',
  'quor_mobile_app_social_events_lang',
  'quor_mobile_app_crm_lang',
  'quor_mobile_app_project_lang',
  'quor_mobile_app_todo_lang',
  'quor_mobile_app_helpdesk_lang',
];

/** The texts of the shell and the sign-in screen. */
export const readFirstTexts = (language: string) => read(`./assets/i18n/${language}.json`);

/** All texts of a language, the areas' on top of the first ones. */
export async function readDictionary(language: string, first: Dictionary): Promise<Dictionary> {
  const areas = await Promise.all(FOLDERS.map((folder) => read(`./assets/i18n/${folder}/${language}.json`)));
  return Object.assign({}, first, ...areas) as Dictionary;
}

/** A file that can't be read leaves its own texts out, not the others'. */
async function read(address: string): Promise<Dictionary> {
  try {
    return (await (await fetch(address)).json()) as Dictionary;
  } catch (error) {
    console.error(`No texts from ${address}`, error);
    return {};
  }
}
