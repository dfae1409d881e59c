/*
 * Plays the kit's part with a bare shadow root, and expects an English label in it to be replaced
 * by the language's own word.
 */
import type { TranslateService } from '@core/i18n/translate';
import { expect, it } from 'vitest';
import { eventually } from '../../../../testing/waiting';
import { nameCalendar } from './calendar-names';

it.each([
  ['es', 'minuto'],
  ['zh', '分鐘'],
])('names the wheel of minutes in the language "%s" as the app writes it', async (language, name) => {
  const calendar = document.createElement('div');
  const root = calendar.attachShadow({ mode: 'open' });
  const translator = { currentLang: () => language, instant: (key: string) => key };
  const end = nameCalendar(calendar, translator as unknown as TranslateService);
  // Has to come after `nameCalendar`, which names parts only when its observer reports a change.
  root.innerHTML = '<div aria-label="Select a minute"></div>';
  await eventually(() => expect(root.firstElementChild!.getAttribute('aria-label')).toBe(name));
  end();
});
