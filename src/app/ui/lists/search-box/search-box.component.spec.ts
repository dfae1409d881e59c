/*
 * Drives the search box through its real input, form and button under fake timers, and collects
 * what it reports in `found`. `show` builds a new box for each test, so the last reported text
 * starts out empty.
 */
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { SearchBoxComponent } from './search-box.component';

describe('SearchBoxComponent', () => {
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => void vi.useRealTimers());

  function show() {
    const fixture = TestBed.createComponent(SearchBoxComponent);
    fixture.detectChanges();
    const host = fixture.nativeElement as HTMLElement;
    const found: string[] = [];
    fixture.componentInstance.find.subscribe((text) => found.push(text));
    const type = (text: string) => {
      const input = host.querySelector('input')!;
      input.value = text;
      input.dispatchEvent(new Event('input'));
      fixture.detectChanges();
    };
    const enter = () => host.querySelector('form')!.dispatchEvent(new Event('submit', { cancelable: true }));
    return { fixture, host, found, type, enter };
  }

  it('reports what stands there when the typing pauses, each text once', () => {
    const { found, type } = show();
    // The second text comes 1 ms before the first is due and starts the wait again, so nothing is
    // reported until 1000 ms after it.
    type('caf');
    vi.advanceTimersByTime(999);
    type('café');
    vi.advanceTimersByTime(999);
    expect(found).toEqual([]);
    vi.advanceTimersByTime(1);
    expect(found).toEqual(['café']);
    // Back at the reported text when the pause ends, so there is nothing new to tell.
    type('cafés');
    type('café');
    vi.advanceTimersByTime(1000);
    expect(found).toEqual(['café']);
  });

  it('waits for no pause after the enter key, and can be told to report the same text again', () => {
    const { fixture, found, type, enter } = show();
    type('sol');
    enter();
    // Enter also ended the running pause; otherwise the timer would still fire here.
    vi.advanceTimersByTime(1000);
    enter();
    expect(found).toEqual(['sol']);
    fixture.componentInstance.forget();
    enter();
    expect(found).toEqual(['sol', 'sol']);
  });

  it('chooses an old text when it gets the focus, but not one that is being typed', () => {
    const { fixture, host, type } = show();
    const input = host.querySelector('input')!;
    const chosen = () => input.value.slice(input.selectionStart!, input.selectionEnd!);
    input.focus();
    type('so');
    // The field already has the focus, so this returns before selecting and the next letter won't
    // replace "so".
    fixture.componentInstance.focus();
    expect(chosen()).toBe('');
    input.blur();
    fixture.componentInstance.focus();
    expect(chosen()).toBe('so');
  });

  it('is emptied by its button, and reports nothing once it is gone', () => {
    const { fixture, host, found, type } = show();
    const cleared = vi.fn();
    fixture.componentInstance.cleared.subscribe(cleared);
    expect(host.querySelector('button')).toBeNull();
    type('sol');
    vi.advanceTimersByTime(1000);
    // Clearing reports the empty text at once, without a pause.
    host.querySelector('button')!.click();
    expect([found, cleared.mock.calls.length]).toEqual([['sol', ''], 1]);
    type('luna');
    // Destroying the box drops the pending timer, so "luna" is never reported.
    fixture.destroy();
    vi.advanceTimersByTime(1000);
    expect(found).toEqual(['sol', '']);
  });
});
