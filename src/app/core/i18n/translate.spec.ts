/*
 * Runs the translation service against a fake server with three small files, to check the order of
 * lookup and the recovery from lost files. Texts load in the background, so the expectations are
 * repeated until they hold.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { fakeServer } from '../../../testing/fake-server';
import { eventually } from '../../../testing/waiting';
import { TranslateService } from './translate';

const FILES: Record<string, object> = {
  './assets/i18n/es.json': { EXIT: 'Salir', MORE: 'ver más', INFO: 'Información' },
  './assets/i18n/en.json': { EXIT: 'Exit', MORE: 'See more' },
  './assets/i18n/quor_mobile_app_todo_lang/en.json': { MORE: 'See More' },
};

// For "en", the area's "See More" replaces "See more", and INFO falls back to Spanish. A key found
// nowhere shows itself once every file has come.
it.each([
  ['en', 'es', ['Exit', 'See More', 'Información', 'NOWHERE']],
  // A language of the server that the app doesn't have.
  ['fr', 'fr', ['Salir', 'ver más', 'Información', 'NOWHERE']],
])('speaks "%s", else "%s"', async (current, fallback, texts) => {
  fakeServer(({ url }) => FILES[url] ?? {});
  const translate = TestBed.inject(TranslateService);
  translate.setFallbackLang(fallback);
  translate.use(current);
  const shown = () => ['EXIT', 'MORE', 'INFO', 'NOWHERE'].map((key) => translate.nameOf(key));
  await eventually(() => expect(shown()).toEqual(texts));
});

it('asks again for a file that the line has lost, and shows no key meanwhile', async () => {
  let isLost = true;
  fakeServer(({ url }) => {
    if (isLost && url.endsWith('/en.json')) throw new TypeError('Failed to fetch');
    return FILES[url] ?? {};
  });
  const translate = TestBed.inject(TranslateService);
  translate.setFallbackLang('es');
  translate.use('en');
  await eventually(() => expect(translate.nameOf('EXIT')).toBe('Salir'));
  // English is still awaited, so an unknown key stays blank.
  expect(translate.nameOf('NOWHERE')).toBe('');
  isLost = false;
  await eventually(() => {
    // Sent on each try, since a load that is still running turns a new one away.
    window.dispatchEvent(new Event('online'));
    expect(translate.nameOf('EXIT')).toBe('Exit');
  });
});
