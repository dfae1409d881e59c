import type { FormState } from './form-state';

/** The form in which a field stands: a frame provides itself as this. */
export abstract class NearestForm {
  abstract readonly form: () => FormState;
}

/** Brings the first field that asks for something into sight: it may stand far above. */
export function showFirstHint(frame: HTMLElement): void {
  requestAnimationFrame(() => frame.querySelector('.invalid-field')?.scrollIntoView({ block: 'center' }));
}
