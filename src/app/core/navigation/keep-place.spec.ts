/*
 * Runs `keepPlace` on small hand-made pages and checks where the focus and the window's title end
 * up. The tests dispatch the Ionic events themselves. `keepPlace` answers in microtasks and
 * observer callbacks, so the tests wait with `changed` before they read `focused`.
 */
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { keepPlace } from './keep-place';

/**
 * A timer fires after the pending microtasks, so queued arrivals and mutation records have been
 * handled by then.
 */
const changed = () => new Promise((done) => setTimeout(done));

/** Shows a page as the kit does. */
async function enter(page: HTMLElement): Promise<void> {
  // The page must stand in the outlet before the event, as the listener accepts only a direct
  // child of it.
  document.querySelector('ion-router-outlet')!.append(page);
  page.dispatchEvent(new CustomEvent('ionViewDidEnter'));
  await changed();
}

function pageOf(html: string): HTMLElement {
  const page = document.createElement('div');
  page.innerHTML = html;
  return page;
}

/**
 * Once the focus is lost, the body is active and gives the text of the whole page, which matches
 * no expected name.
 */
const focused = () => document.activeElement!.textContent;

describe('the place of the keyboard', () => {
  beforeEach(() => {
    document.body.innerHTML = '<ion-router-outlet></ion-router-outlet>';
    // Must precede `keepPlace`, which reads the title once, as the name for screens without a
    // heading.
    document.title = 'App';
    keepPlace();
  });
  afterEach(() => document.body.replaceChildren());

  it('is the heading of a new screen, also one that comes later, and what was pressed on one that returns', async () => {
    const list = pageOf('<h1>List</h1><button>First</button><button>Second</button>');
    await enter(list);
    expect([focused(), document.title]).toEqual(['List', 'List']);
    // `click()` moves no focus by itself, so "Second" is remembered through the click listener.
    list.querySelectorAll('button')[1]!.click();

    const view = pageOf('<p>Coming</p>');
    await enter(view);
    view.innerHTML = '<h1>Record</h1>';
    await changed();
    expect([focused(), document.title]).toEqual(['Record', 'Record']);

    view.remove();
    await enter(list);
    expect([focused(), document.title]).toEqual(['Second', 'List']);
  });

  // Row B is the one that changes. When it is removed, the siblings after it are tried first, then
  // those before it from the nearest: C, then A. If the button alone goes, or no row is left, the
  // page takes the focus and passes it to its heading.
  it.each([
    ['the next row', (row: Element) => row.remove(), 'C'],
    ['what replaces it', (row: Element) => row.replaceWith(pageOf('<h2>New line</h2>')), 'New line'],
    ['the row before the last', (row: Element) => (row.nextElementSibling!.remove(), row.remove()), 'A'],
    ['the same control in a row that moves', (row: Element) => row.parentElement!.append(row), 'B'],
    ['the heading of an emptied list', (row: Element) => row.parentElement!.replaceChildren(), 'List'],
    ['the heading, not to a neighbour that does something else', (row: Element) => row.firstChild!.remove(), 'List'],
  ])('goes to %s', async (_place, change, expected) => {
    const rows = ['A', 'B', 'C'].map((name) => `<li><button>${name}</button><button>Delete</button></li>`).join('');
    await enter(pageOf(`<h1>List</h1><ul>${rows}</ul><p>Foot</p>`));
    const row = document.querySelectorAll('li')[1]!;
    row.querySelector('button')!.focus();
    change(row);
    await changed();
    expect(focused()).toBe(expected);
  });

  it('stays in a dialog whose control goes away', async () => {
    await enter(pageOf('<h1>List</h1><button>Members</button>'));
    document.querySelector('button')!.click();
    const dialog = document.createElement('ion-modal');
    dialog.innerHTML = '<h2>Members</h2><ul><li><button>A</button></li><li><button>B</button></li></ul>';
    document.body.append(dialog);
    // Only from this event on is the dialog observed, so it must come before the row is removed.
    dialog.dispatchEvent(new CustomEvent('ionModalDidPresent', { bubbles: true }));
    const row = dialog.querySelector('li')!;
    row.querySelector('button')!.focus();
    row.remove();
    await changed();
    expect(focused()).toBe('B');
  });

  it.each([
    ['under it', [(row: Element) => row.remove(), (_row: Element, end: () => void) => end()]],
    [
      'after it, once the server has answered',
      [
        (row: Element, end: () => void) => ((row.firstChild as HTMLButtonElement).disabled = true) && end(),
        (row: Element) => row.remove(),
      ],
    ],
  ] as const)('goes on from a dialog whose control goes away %s', async (_when, steps) => {
    await enter(pageOf('<h1>List</h1><ul><li><button>A</button></li><li><button>B</button></li></ul>'));
    const row = document.querySelector('li')!;
    const button = row.querySelector('button')!;
    button.focus();
    // Leaves the focus on the body, so that only `keepPlace` can bring it to B.
    button.blur();
    const outlet = document.querySelector('ion-router-outlet')!;
    outlet.ariaHidden = 'true';
    const dialog = document.createElement('ion-alert');
    document.body.append(dialog);
    const end = () => dialog.dispatchEvent(new CustomEvent('ionAlertDidDismiss', { bubbles: true }));
    // The wait after each step delivers its mutations separately: a disabled button keeps its
    // place until its row is removed.
    for (const step of steps) {
      step(row, end);
      await changed();
    }
    expect([focused(), outlet.ariaHidden]).toEqual(['B', null]);
  });
});
