/*
 * Maps an event's state to its text and its tone; both tables cover the same four codes, so a new
 * state needs an entry in each.
 */
import { codeLabel } from '../code-label';
import { codeTone } from '../code-tone';

export const eventState = codeLabel(
  {
    draft: 'EVENT_STATE_DRAFT',
    confirm: 'EVENT_STATE_CONFIRM',
    done: 'EVENT_STATE_DONE',
    cancel: 'EVENT_STATE_CANCEL',
  },
  'unchanged',
);

export const eventTone = codeTone({ waiting: ['draft'], settled: ['confirm'], closed: ['done'], failed: ['cancel'] });
