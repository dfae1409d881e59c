const CONTROLS = 'button, a, input, textarea, [tabindex]';
const DIALOGS = ':is(ion-alert, ion-modal, ion-popover):not(.overlay-hidden)';
const CHANGES = { childList: true, attributeFilter: ['disabled'], subtree: true };
const PLACES = 'h1, h2, h3, button:enabled, a[href]';

/**
 * Keeps the place of those who use the keyboard or a screen reader. A new screen begins at its heading, and one that
 * returns goes on where it was left. A control that goes away hands over to what stands in its place. The window's
 * title follows the heading.
 */
export function keepPlace(): void {
  const appName = document.title;
  /** Of each screen and each dialog, the control that was focused or pressed last. */
  const places = new WeakMap<Element, HTMLElement>();
  let screen = document.body;

  const followHeading = () => {
    const heading = screen.querySelector('h1');
    const title = heading?.textContent.trim() || appName;
    if (title !== document.title) document.title = title;
    // It may come later than its screen, which holds the focus until then.
    if (heading && document.activeElement === screen) takesFocus(heading);
  };
  /** Under a dialog or the side menu, all waits for the end of that. */
  const isCovered = () => !!(document.querySelector(DIALOGS) ?? screen.closest('[aria-hidden=true]'));

  const handOver = (area: HTMLElement, records: MutationRecord[]) => {
    const place = places.get(area);
    if (place && !place.isConnected) places.set(area, heirOf(place, records) ?? area);
    const isLost = document.activeElement === document.body && (area !== screen || !isCovered());
    if (place && isLost && losesFocus(place, records) && !takesFocus(places.get(area)) && !place.isConnected)
      takesFocus(area);
  };
  const changes = new MutationObserver((records) => {
    handOver(screen, records);
    followHeading();
  });

  /** In a text field the phone's keyboard would open; a disabled button waits for the server. */
  const isReserved = () => !!places.get(screen)?.matches('input, textarea, :disabled');

  const arrive = () => {
    const isPlaced = isCovered() || screen.contains(document.activeElement);
    if (!isPlaced && (isReserved() || !takesFocus(places.get(screen)))) takesFocus(screen);
    followHeading();
  };

  const enter = (entered: HTMLElement) => {
    screen = entered;
    changes.disconnect();
    changes.observe(screen, { ...CHANGES, characterData: true });
    arrive();
  };

  const remember = ({ target }: Event) => {
    const control = (target as Element).closest?.<HTMLElement>(CONTROLS);
    const area = control?.closest<HTMLElement>('ion-modal') ?? screen;
    if (control && control !== area && area.contains(control)) places.set(area, control);
  };
  document.addEventListener('focusin', remember);
  // Not every phone gives the focus to what is tapped.
  document.addEventListener('click', remember, { capture: true });
  // The side menu takes the focus away with it, and holds it until all have heard of its end.
  document.addEventListener('ionDidClose', () => queueMicrotask(arrive));
  document.addEventListener('ionModalDidPresent', ({ target }) => {
    const dialog = target as HTMLElement;
    new MutationObserver((records) => handOver(dialog, records)).observe(dialog, CHANGES);
  });
  for (const name of ['Alert', 'Modal', 'Popover']) {
    document.addEventListener(`ion${name}DidDismiss`, ({ target }) => {
      // The kit does so next; until then it leads the focus back into the dialog.
      (target as Element).classList.add('overlay-hidden');
      if (document.querySelector(DIALOGS)) return;
      // Of two dialogs that close together, the kit takes neither for the last, and leaves the page hidden.
      document.querySelector('ion-router-outlet')?.removeAttribute('aria-hidden');
      document.body.classList.remove('backdrop-no-scroll');
      // To a text field it leads back by itself; elsewhere it would scroll there, away from what the user reads.
      if (!isReserved()) arrive();
    });
  }
  // These events don't bubble, and overlays have them too. The frame of the tab bar is no screen.
  document.addEventListener(
    'ionViewDidEnter',
    ({ target }) => {
      const page = target as HTMLElement;
      // After the screen itself, which may place the focus.
      if (page.matches('ion-router-outlet > :not(:has(ion-router-outlet))')) queueMicrotask(() => enter(page));
    },
    { capture: true },
  );
}

/** With a control that goes away, that moves, or that is disabled while the server works. */
function losesFocus(control: HTMLElement, changes: MutationRecord[]): boolean {
  return changes.some(({ type, target, removedNodes }) =>
    type === 'attributes' ? target === control : [...removedNodes].some((node) => node.contains(control)),
  );
}

/** What stands now where a control was. */
function heirOf(control: HTMLElement, changes: MutationRecord[]): HTMLElement | undefined {
  const removal = changes.find(
    ({ target, removedNodes }) => target.isConnected && [...removedNodes].some((node) => node.contains(control)),
  );
  // What stands beside a single button does something else: a second press must not do it.
  if (!removal || [...removal.removedNodes].includes(control)) return undefined;
  const siblings = [...removal.target.childNodes];
  const index = siblings.indexOf(removal.previousSibling as ChildNode) + 1;
  const nearest = [...siblings.slice(index), ...siblings.slice(0, index).reverse()];
  return nearest
    .filter((node) => node instanceof HTMLElement)
    .map((node) => (node.matches(PLACES) ? node : node.querySelector<HTMLElement>(PLACES)))
    .find((place) => !!place) as HTMLElement | undefined;
}

function takesFocus(place?: Element | null): boolean {
  if (!(place instanceof HTMLElement)) return false;
  if (!place.matches(CONTROLS)) place.tabIndex = -1;
  place.focus({ preventScroll: true });
  return document.activeElement === place;
}
