/*
 * Runs the select field inside a real reactive form, with the sheet replaced by a mock whose
 * answer each case sets. `show` builds the form and returns what the cases need: the text shown,
 * the changes reported and a tap on the button. They check the names displayed, which answers
 * count as a change, and that a disabled field stays closed.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import type { IdNamePair } from '@core/server/types';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import type { SelectOptions } from './choices';
import { SelectSheet } from './select-sheet';
import { SelectComponent } from './select.component';

@Component({
  imports: [ReactiveFormsModule, SelectComponent],
  template: `<app-select label="Cliente" [items]="items()" [multiple]="multiple()" [formControl]="control" />`,
})
class FormComponent {
  /**
   * Starts without a list, so the value is there before the items that name it.
   */
  readonly items = signal<IdNamePair[] | undefined>(undefined);
  readonly multiple = signal(false);
  readonly control = new FormControl<unknown>(undefined);
}

const ANA: IdNamePair = [1, 'Ana'];
const LUIS: IdNamePair = [2, 'Luis'];

describe('SelectComponent', () => {
  const open = vi.fn<(options: SelectOptions<unknown>) => Promise<unknown>>();

  beforeEach(() => {
    // The mock is shared by all cases: without this, calls from earlier ones would fail the last,
    // which expects none.
    open.mockReset();
    TestBed.configureTestingModule({ providers: [{ provide: SelectSheet, useValue: { open } }] });
  });

  function show(value: unknown, multiple = false) {
    const fixture = TestBed.createComponent(FormComponent);
    const form = fixture.componentInstance;
    form.control.setValue(value);
    form.multiple.set(multiple);
    const changes: unknown[] = [];
    // Subscribed after the first `setValue`, so that only what the field itself reports is
    // collected.
    form.control.valueChanges.subscribe((changed) => changes.push(changed));
    const host = fixture.nativeElement as HTMLElement;
    const text = () => host.querySelector('.field > span')!.textContent;
    const tap = async () => {
      await fixture.whenStable();
      host.querySelector('button')!.click();
      // The sheet's answer arrives through promises; a timeout runs after them, when the field has
      // dealt with it.
      await new Promise((done) => setTimeout(done));
    };
    return { fixture, form, changes, text, tap };
  }

  // In the case of several, 2 gets its name from the list, 'Otro' brings its own, and 77 has
  // neither and is left out.
  it.each([
    ['an item', ANA, false, 'Ana'],
    ['an item that the list lacks', [9, 'Otro'], false, 'Otro'],
    ['a bare id, by the name in the list', 2, false, 'Luis'],
    ['a bare id as a text', '2', false, 'Luis'],
    ['nothing', false, false, ''],
    ['several, whatever of them is known', [ANA, 2, [9, 'Otro'], 77], true, 'Ana, Luis, Otro'],
    ['no list where one is needed', false, true, ''],
  ])('shows %s', async (_, value, multiple, expected) => {
    const { fixture, form, text } = show(value, multiple);
    form.items.set([ANA, LUIS]);
    await fixture.whenStable();
    expect(text()).toBe(expected);
  });

  // Choices are compared by their sorted ids: 1 and `ANA` both give "1", and `[LUIS, 1]` and
  // `[ANA, LUIS]` both give 1 and 2, so neither is reported.
  it.each([
    ['another choice', ANA, false, LUIS, [LUIS]],
    ['the choice cleared', ANA, false, false, [false]],
    ['the same choice', 1, false, ANA, []],
    ['the sheet left', ANA, false, undefined, []],
    ['the same ones in another order', [LUIS, 1], true, [ANA, LUIS], []],
    ['one less', [ANA, LUIS], true, [ANA], [[ANA]]],
  ])('reports a change only: %s', async (_, value, multiple, chosen, expected) => {
    const { form, changes, tap } = show(value, multiple);
    form.items.set([ANA, LUIS]);
    open.mockResolvedValue(chosen);
    await tap();
    expect(changes).toEqual(expected);
    // Holds in every case, even when the sheet is left without an answer.
    expect(form.control.touched).toBe(true);
  });

  it('does not open while the form has disabled it', async () => {
    const { fixture, form, tap } = show(ANA);
    form.control.disable();
    await fixture.whenStable();
    await tap();
    expect(open).not.toHaveBeenCalled();
  });
});
