/*
 * Renders seven label pipes in one template and changes the language between two renders. The
 * translate service given here answers any key with the current language, so each label reads `es`
 * at first and `en` later.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@core/i18n/translate';
import { expect, it } from 'vitest';
import * as filters from './social-filters';

@Component({
  imports: [
    filters.DornaviGroupTypePipe,
    filters.LangPipe,
    filters.NetworkOrderStatePipe,
    filters.PartnerSexPipe,
    filters.SalesStatusPipe,
    filters.SessionsDayPipe,
    filters.SessionsFrequencyPipe,
  ],
  template: `
    {{ 'club' | dornaviGroupType }} {{ 'es_ES' | lang }} {{ 'won' | networkOrderState }} {{ 'f' | partnerSex }}
    {{ 'sent' | salesStatus }} {{ 'monday' | sessionsDay }} {{ 'monday' | sessionsFrequency }}
  `,
})
class LabelsComponent {}

it('labels change with the language', async () => {
  const language = signal('es');
  TestBed.configureTestingModule({
    providers: [{ provide: TranslateService, useValue: { instant: () => language() } }],
  });
  const fixture = TestBed.createComponent(LabelsComponent);
  // The first render must be done in `es`: the pipes' inputs stay the same afterwards, so a pipe
  // that kept its first result would still show `es` below.
  await fixture.whenStable();
  language.set('en');
  await fixture.whenStable();
  expect((fixture.nativeElement as HTMLElement).textContent.trim().split(/\s+/)).toEqual(Array(7).fill('en'));
});
