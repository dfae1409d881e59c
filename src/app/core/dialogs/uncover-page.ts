const OVERLAYS = ['Alert', 'Loading', 'Modal', 'Popover'];
const SHOWN = `:is(${OVERLAYS.map((name) => `ion-${name.toLowerCase()}`).join()}):not(.overlay-hidden)`;

/**
 * The kit hides the pages from screen readers under an overlay, and leaves it to the last one to undo that. Of two
 * that close together, such as a question and the loading overlay, neither takes itself for the last.
 */
export function uncoverPageAfterOverlays(): void {
  const uncover = () => {
    if (document.querySelector(SHOWN)) return;
    document.querySelector('ion-router-outlet')?.removeAttribute('aria-hidden');
    document.body.classList.remove('backdrop-no-scroll');
  };
  // An overlay tells of its end just before it leaves the document.
  for (const name of OVERLAYS) document.addEventListener(`ion${name}DidDismiss`, () => queueMicrotask(uncover));
}
