import type { FormState } from './form-state';

/** The form in which a field stands: a frame provides itself as this. */
export abstract class NearestForm {
  abstract readonly form: () => FormState;
}

/** Leads to the first field that asks for something: it may stand far above. */
export function showFirstHint(frame: HTMLElement): void {
  requestAnimationFrame(() => {
    const field = frame.querySelector<HTMLElement>('[aria-invalid=true]');
    field?.focus({ preventScroll: true });
    field?.scrollIntoView({ block: 'center' });
  });
}
