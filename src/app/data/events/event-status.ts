import type { TextKey } from '@core/i18n/text-key';
import type { SocialEvent } from './events.models';

type Registrations = Pick<SocialEvent, 'registration_ids'>;
type Times = Pick<SocialEvent, 'date_begin' | 'date_end'>;

/** Where an event stands for the signed-in user; `label` is a translation key. */
export interface EventStatus {
  label: TextKey;
  color: string;
}

const COMING: EventStatus = { label: 'EVENT_LABEL_STATUS_COMINGSOON', color: '#ebd900' };
const RUNNING: EventStatus = { label: 'EVENT_LABEL_STATUS_INPROCESS', color: '#4CAF50' };
const ATTENDING: EventStatus = { label: 'EVENT_LABEL_STATUS_IWILLATTEND', color: '#2196F3' };
const OVER: EventStatus = { label: 'EVENT_LABEL_STATUS_COMPLETED', color: '#f44336' };

const hasRegistration = (wanted: string) => (event: Registrations, partnerId: number | undefined) =>
  (event.registration_ids || []).some(
    ({ state, partner_id }) => state === wanted && !!partner_id && partner_id[0] === partnerId,
  );

/** Whether the partner has a registration that waits for its confirmation. */
export const isAttend = hasRegistration('draft');
export const isAttendConfirmed = hasRegistration('open');

/** `now` is UTC, as the event's times are. */
export function eventStatus(event: Registrations & Times, partnerId: number | undefined, now: string): EventStatus {
  const { date_begin, date_end } = event;
  if (now === date_begin || now === date_end) return COMING;
  if (now > date_end) return OVER;
  if (isAttend(event, partnerId) || isAttendConfirmed(event, partnerId)) return ATTENDING;
  return now > date_begin ? RUNNING : COMING;
}
