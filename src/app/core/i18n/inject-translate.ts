import { inject } from '@angular/core';
import type { TextKey } from './text-key';
import { TranslateService } from './translate';

/** Gives a key's text in the language in force. */
export type Translate = (key: TextKey) => string;

/**
 * The app's dictionaries, for the rules that show a word. Call it where `inject` may be called.
 * A pipe that uses it isn't pure, so that its word follows the language.
 */
export function injectTranslate(): Translate {
  const service = inject(TranslateService);
  return (key) => service.instant(key);
}
