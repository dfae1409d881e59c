import { codeLabel } from '../code-label';
import { codeTone } from '../code-tone';

/** States of a journal entry. */
export const entriesStatus = codeLabel(
  {
    draft: 'CRM_JOURNALENTRIES_STATUS_NOT_ACCOUNTED',
    posted: 'CRM_JOURNALENTRIES_STATUS_ACCOUNTED',
  },
  'unchanged',
);

/** The colour that stands for a state, on the list and on the view. */
export const entriesTone = codeTone({ waiting: ['draft'], settled: ['posted'] });
