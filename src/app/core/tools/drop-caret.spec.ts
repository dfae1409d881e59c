/*
 * Checks when a leftover caret is removed and when it must stay. The code under test listens on
 * the document and acts in a timer, so each case places a selection, sends an event from the input
 * and then runs the fake timers. What is left of the selection decides.
 */
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { dropCaretOfLeftFields } from './drop-caret';

let page: HTMLElement;
const find = (css: string) => page.querySelector<HTMLElement>(css)!;

// Once is enough: the listeners sit on the document and outlive the page that each test builds.
beforeAll(dropCaretOfLeftFields);

beforeEach(() => {
  vi.useFakeTimers();
  page = document.body.appendChild(document.createElement('div'));
  page.innerHTML = `
    <label><input /><textarea></textarea></label>
    <p>A post to quote</p>
    <button>Bold</button>
    <div contenteditable="true"><b>Minutes</b></div>`;
});

afterEach(() => {
  page.remove();
  vi.useRealTimers();
});

/** A browser keeps the caret of a plain field at the element around it. */
const caretBesideField = () => getSelection()!.collapse(find('label'), 0);

function hasSelectionAfter(ending: string, meanwhile?: () => void): boolean {
  find('input').dispatchEvent(new Event(ending));
  // Runs between the event and the timer, the moment at which the next field takes the focus.
  meanwhile?.();
  vi.runAllTimers();
  return getSelection()!.rangeCount > 0;
}

it.each(['focusout', 'ionViewDidEnter', 'ionModalDidDismiss'])("a left field's caret goes after %s", (ending) => {
  caretBesideField();
  expect(hasSelectionAfter(ending)).toBe(false);
});

it.each(['input', 'textarea'])('the caret stays in the %s that takes the focus next', (field) => {
  const moveOn = () => {
    find(field).focus();
    caretBesideField();
  };
  expect(hasSelectionAfter('focusout', moveOn)).toBe(true);
});

it('text that the user has selected stays selected', () => {
  getSelection()!.selectAllChildren(find('p'));
  hasSelectionAfter('focusout');
  expect(String(getSelection())).toBe('A post to quote');
});

it('formatted text keeps its caret while its toolbar has the focus', () => {
  find('button').focus();
  // The caret sits in a text node, so the editable area is found through its parent element. With
  // the focus on the button, nothing else keeps this caret.
  getSelection()!.collapse(find('b').firstChild, 3);
  expect([hasSelectionAfter('focusout'), getSelection()!.anchorOffset]).toEqual([true, 3]);
});
