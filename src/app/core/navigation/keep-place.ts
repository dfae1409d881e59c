const CONTROLS = 'button, a, input, textarea, [tabindex]';
const DIALOGS = 'ion-alert, ion-modal, ion-popover';
const PLACES = 'h1, h2, h3, button:enabled, a[href]';

/**
 * Keeps the place of those who use the keyboard or a screen reader. A new screen begins at its heading, and one that
 * returns goes on where it was left. A control that goes away hands over to what stands in its place. The window's
 * title follows the heading.
 */
export function keepPlace(): void {
  const appName = document.title;
  /** Of each screen, the control that was focused or pressed last. */
  const places = new WeakMap<Element, HTMLElement>();
  let screen = document.body;

  const followHeading = () => {
    const heading = screen.querySelector('h1');
    const title = heading?.textContent.trim() || appName;
    if (title !== document.title) document.title = title;
    // It may come later than its screen, which holds the focus until then.
    if (heading && document.activeElement === screen) takesFocus(heading);
  };
  const changes = new MutationObserver((records) => {
    followHeading();
    const place = places.get(screen);
    if (place && document.activeElement === document.body) restore(place, screen, records);
  });

  /** In a text field the phone's keyboard would open. */
  const goesOn = () => {
    const place = places.get(screen);
    return !!place?.matches('button, a') && takesFocus(place);
  };

  const enter = (entered: HTMLElement) => {
    screen = entered;
    changes.disconnect();
    const attributeFilter = ['disabled'];
    changes.observe(screen, { childList: true, characterData: true, attributeFilter, subtree: true });
    if (!screen.contains(document.activeElement) && !goesOn()) takesFocus(screen);
    followHeading();
  };

  const remember = ({ target }: Event) => {
    const control = (target as Element).closest?.<HTMLElement>(CONTROLS);
    if (control && control !== screen && screen.contains(control)) places.set(screen, control);
  };
  document.addEventListener('focusin', remember);
  // Not every phone gives the focus to what is tapped.
  document.addEventListener('click', remember, { capture: true });
  // The side menu takes the focus away with it, and holds it until all have heard of its end.
  document.addEventListener('ionDidClose', () =>
    queueMicrotask(() => screen.contains(document.activeElement) || takesFocus(places.get(screen))),
  );
  // After its last dialog or sheet the kit would scroll to that place, away from what the user reads.
  for (const name of ['Alert', 'Modal', 'Popover']) {
    document.addEventListener(`ion${name}DidDismiss`, () => {
      if (document.querySelectorAll(DIALOGS).length === 1 && !screen.contains(document.activeElement)) goesOn();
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

/** The focus is lost with a control that goes away, that moves, or that is disabled while the server works. */
function restore(place: HTMLElement, screen: HTMLElement, changes: MutationRecord[]): void {
  const removal = changes.find(
    ({ target, removedNodes }) => target.isConnected && [...removedNodes].some((node) => node.contains(place)),
  );
  if (place.isConnected) {
    if (removal || changes.some(({ type, target }) => type === 'attributes' && target === place)) takesFocus(place);
    return;
  }
  if (!removal) return;
  const siblings = [...removal.target.childNodes];
  const index = siblings.indexOf(removal.previousSibling as ChildNode) + 1;
  const nearest = [...siblings.slice(index), ...siblings.slice(0, index).reverse()];
  const hasPlace = (node: ChildNode) =>
    node instanceof Element && takesFocus(node.matches(PLACES) ? node : node.querySelector(PLACES));
  if (!nearest.some(hasPlace)) takesFocus(screen);
}

function takesFocus(place?: Element | null): boolean {
  if (!(place instanceof HTMLElement)) return false;
  if (!place.matches(CONTROLS)) place.tabIndex = -1;
  place.focus({ preventScroll: true });
  return document.activeElement === place;
}
