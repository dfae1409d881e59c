import { codeLabel } from '../code-label';

/** States of a journal entry. */
export const entriesStatus = codeLabel(
  {
    draft: 'CRM_JOURNALENTRIES_STATUS_NOT_ACCOUNTED',
    posted: 'CRM_JOURNALENTRIES_STATUS_ACCOUNTED',
  },
  'unchanged',
);

/** The colour that stands for a state, on the list and on the view. */
export const entriesTone = (state: string): string | undefined =>
  ({ draft: 'var(--ion-color-warning)', posted: 'var(--ion-color-success)' })[state];
