/*
 * Runs the real picker over a fake sheet whose `open` hands its options to `answer`, so each case
 * plays the user by choosing what the sheet gives back. The tables then check which results count
 * as a change and which come back as undefined.
 */
import { TestBed } from '@angular/core/testing';
import type { SelectOptions } from '@ui/forms/select/choices';
import { SelectSheet } from '@ui/forms/select/select-sheet';
import { beforeEach, describe, expect, it } from 'vitest';
import { OptionPicker } from './option-picker';

type Row = [place: number, name: string];

const ALL = { value: 1, name: 'Todos', domain: [] };
/**
 * The value stays 4 whatever the day, so two of these match as the same option while their JSON
 * differs, and that difference makes confirming one news.
 */
const today = (day: string) => ({ value: 4, name: 'Hoy', domain: [['date', '>=', day]] });
const OPTIONS = [ALL, today('2026-11-02')];

describe('OptionPicker', () => {
  let answer: (options: SelectOptions<Row>) => unknown;
  let picker: OptionPicker;

  beforeEach(() => {
    const open = (options: SelectOptions<Row>) => Promise.resolve(answer(options));
    TestBed.configureTestingModule({
      providers: [{ provide: SelectSheet, useValue: { open } }],
    });
    picker = TestBed.inject(OptionPicker);
  });

  // The picker reads only the place from the returned pair: `tap(1)` gives `[1, …]`, hence
  // `OPTIONS[1]`.
  const tap = (place: number) => (options: SelectOptions<Row>) => (options.items as Row[])[place];
  const confirm = ({ chosen }: SelectOptions<Row>) => chosen;

  it.each([
    ['the record of the list itself', ALL, tap(1), OPTIONS[1]],
    ['nothing when the present one is confirmed', { ...ALL }, confirm, undefined],
    ['nothing when none is chosen', undefined, () => undefined, undefined],
    ['the present one when its bounds have moved on', today('2026-11-01'), confirm, OPTIONS[1]],
  ])('gives %s', async (_, current, chosen, expected) => {
    answer = chosen;
    expect(await picker.pick('COMUN_FILTERBY', OPTIONS, current)).toBe(expected);
  });

  // An empty choice differs from undefined but equals an earlier `[]`, so only the first counts.
  it.each([
    ['none ticked for the first time', undefined, () => [], []],
    ['none ticked again', [], () => [], undefined],
    ['the last one unticked', [ALL], () => [], []],
    ['the same ones, though the list was built anew', [{ ...ALL }], confirm, undefined],
    ['the sheet left', [ALL], () => undefined, undefined],
  ])('several: %s', async (_, current, chosen, expected) => {
    answer = chosen;
    expect(await picker.pickSeveral('COMUN_ORDER', OPTIONS, current)).toEqual(expected);
  });
});
