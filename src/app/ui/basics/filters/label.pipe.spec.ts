/*
 * Checks that text drawn through the label pipe follows the language while its own inputs stay the
 * same. The stub translator answers whatever key it is given with the current language, so the
 * rendered text tells which language was used last.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@core/i18n/translate';
import { salesStatus } from '@data/erp/labels';
import { expect, it } from 'vitest';
import { LabelPipe } from './label.pipe';

@Component({ imports: [LabelPipe], template: `{{ 'sent' | label: salesStatus }}` })
class LabelComponent {
  protected readonly salesStatus = salesStatus;
}

it('the words for a code change with the language', async () => {
  const language = signal('es');
  TestBed.configureTestingModule({
    providers: [{ provide: TranslateService, useValue: { instant: () => language() } }],
  });
  const fixture = TestBed.createComponent(LabelComponent);
  await fixture.whenStable();
  language.set('en');
  await fixture.whenStable();
  expect((fixture.nativeElement as HTMLElement).textContent).toBe('en');
});
