/*
 * Puts the component over a counter of offers and clicks its first button twice, to check that the
 * pause between two offers swallows the second click.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@core/i18n/translate';
import { expect, it, vi } from 'vitest';
import { LeftUnsavedComponent } from './left-unsaved.component';

it('a double tap answers one offer, and the next one comes after it', async () => {
  const left = signal(2);
  const answer = () => left.update((count) => count - 1);
  TestBed.configureTestingModule({
    providers: [{ provide: TranslateService, useValue: { instant: (key: string) => key } }],
  });
  const fixture = TestBed.createComponent(LeftUnsavedComponent);
  const keeping = {
    open: () => false,
    begin: () => undefined,
    isOffering: () => left() > 0,
    goOn: answer,
    drop: answer,
  };
  fixture.componentRef.setInput('keeping', keeping);
  const drop = () => fixture.nativeElement.querySelector('button') as HTMLElement | null;
  await vi.waitUntil(drop, 5000);
  const tapped = drop()!;
  // Both clicks come before the next rendering, so the button still stands at the second;
  // `isPlaced`, false since the first, turns it away.
  tapped.click();
  tapped.click();
  await fixture.whenStable();
  // 2 - 1 leaves one offer, hidden until the 500 ms are over.
  expect([left(), drop()]).toEqual([1, null]);
  await vi.waitUntil(drop, 5000);
});
