import { Injectable } from '@angular/core';
import type { TranslateLoader } from '@ngx-translate/core';
import { from, type Observable } from 'rxjs';

type Dictionary = Record<string, string>;

/** Folders of a language's files, in the order in which a later text replaces an earlier one. */
const FOLDERS = [
  '',
  'quor_mobile_app_base_lang/',
  'quor_mobile_app_social_business_lang/',
  'quor_mobile_app_social_events_lang/',
  'quor_mobile_app_crm_lang/',
  'quor_mobile_app_project_lang/',
  'quor_mobile_app_todo_lang/',
  'quor_mobile_app_helpdesk_lang/',
];

/** Reads a language's dictionaries from the app's own files and merges them into one. */
@Injectable()
export class DictionaryLoader implements TranslateLoader {
  getTranslation(language: string): Observable<Dictionary> {
    const files = FOLDERS.map((folder) => read(`./assets/i18n/${folder}${language}.json`));
    return from(Promise.all(files).then((dictionaries) => Object.assign({}, ...dictionaries) as Dictionary));
  }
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
