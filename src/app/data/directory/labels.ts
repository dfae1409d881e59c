import { codeLabel } from '../code-label';

export const dornaviGroupType = codeLabel(
  {
    company: 'GROUPS_GROUPSTATUS_BUSINESS',
    club: 'GROUPS_GROUPSTATUS_ORGANIZATION',
    group: 'GROUPS_GROUPSTATUS_GROUP',
    district: 'GROUPS_GROUPSTATUS_DISTRICT',
  },
  'unchanged',
);

export const lang = codeLabel({ es_ES: 'CONFIG_LABEL_ES', en_US: 'CONFIG_LABEL_EN' }, 'unchanged');

/** Days of a session, which also stand for how often it takes place. */
export const sessionsDay = codeLabel(
  {
    monday: 'ORGANIZATIONS_SESSIONS_DAY_MONDAY',
    tuesday: 'ORGANIZATIONS_SESSIONS_DAY_TUESDAY',
    wednesday: 'ORGANIZATIONS_SESSIONS_DAY_WEDNESDAY',
    thursday: 'ORGANIZATIONS_SESSIONS_DAY_THURSDAY',
    friday: 'ORGANIZATIONS_SESSIONS_DAY_FRIDAY',
    saturday: 'ORGANIZATIONS_SESSIONS_DAY_SATURDAY',
    sunday: 'ORGANIZATIONS_SESSIONS_DAY_SUNDAY',
  },
  'unchanged',
);

export const partnerSex = codeLabel({ f: 'PROFILE_VIEW_SELECT_SEX_F', m: 'PROFILE_VIEW_SELECT_SEX_M' });

/** Hours as hours and minutes: 1.5 is "1:30", and 2 is "2:00". Whole days are dropped. */
export function duration(hours: number | false | null | undefined): string {
  if (!hours) return '--';
  const minutes = Math.round(hours * 60);
  return `${Math.floor(minutes / 60) % 24}:${String(minutes % 60).padStart(2, '0')}`;
}

/** A day of birth in the language's words; the same day in every time zone. */
export function dayOfBirth(day: string | false | null | undefined, language: string): string {
  if (!day) return '--';
  const format = new Intl.DateTimeFormat(language, { dateStyle: 'medium', timeZone: 'UTC' });
  return format.format(new Date(day.slice(0, 10)));
}
