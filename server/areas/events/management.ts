/*
 * Decides who may manage an event and carries out the steps that change one. The rights are
 * combined in the model declarations and asked again by the buttons, since those change fields on
 * the user's behalf. Creation fixes the starting values, the hook for saved events checks the
 * dates and derives the country, and the buttons move the state.
 */
import type { Call, Method, Right } from '../../orm/declaration.ts';
import type { Words } from '../../orm/env.ts';
import { AccessError, ValidationError } from '../../orm/errors.ts';
import type { Rec } from '../../orm/record.ts';
import { creator, either, holders } from '../../orm/rights.ts';
import { valuesOf, type Values } from '../../orm/values.ts';
import { button } from '../../orm/workflow.ts';

const MANAGERS = 'event.group_event_manager';

export const manages = holders(MANAGERS);
/**
 * Whoever created an event may act on it without being in the managers' group.
 */
export const organizes = either(manages, creator);

/** For those whose role in their current group makes them its event managers. */
export const managesInGroup: Right = ({ user }, event) => {
  // Without a user or a role nothing is granted. When no event is given, as before one is created,
  // only the role counts, and create then puts the event into the current group.
  const granted = user?.one('role_id')?.many('group_ids') ?? [];
  const isOwnGroup = !event || event.get('generic_group_id') === user?.get('current_generic_group_id');
  return isOwnGroup && granted.some((group) => group.text('xml_id') === MANAGERS);
};

/**
 * The dates are texts from year down to second, so comparing them as texts follows time. An end at
 * 09:00:00 on the day of a 10:00:00 start is refused; an equal end passes.
 */
export function eventSaved(event: Rec, values: Values): void {
  if (event.text('date_end') < event.text('date_begin')) {
    throw new ValidationError(
      event.env.say({
        es: 'El evento no puede terminar antes de empezar.',
        en: 'The event cannot end before it begins.',
        zh: '活動的結束時間不能早於開始時間。',
      }),
    );
  }
  // The country changes only when an address was sent, and is emptied when that address is.
  if ('address_id' in values) event.set({ country_id: event.one('address_id')?.get('country_id') ?? false });
}

/** Whatever was sent, an event begins as an unpublished draft of the user's current group. */
function create({ env, model, args }: Call): number {
  const generic_group_id = env.user?.get('current_generic_group_id') ?? false;
  // The fixed values come after the sent ones and so override them.
  return model.create({ ...valuesOf(args[0]), generic_group_id, state: 'draft', website_published: false }).id;
}

/** Leads those who manage the website to the event's page, where they publish it; for all others it does that itself. */
function togglePublished({ env, model, records }: Call): Values | true {
  if (env.holds('website.group_website_publisher')) return { type: 'ir.actions.act_url', target: 'self' };
  for (const event of records) {
    if (!organizes(env, event)) throw new AccessError(model.refusal());
    event.set({ website_published: !event.get('website_published') });
  }
  return true;
}

/**
 * Runs with button_cancel and covers registrations in every state.
 */
function cancelRegistrations(event: Rec): void {
  for (const registration of event.many('registration_ids')) registration.set({ state: 'cancel' });
}

const refusal: Words = {
  es: 'El estado del evento no permite este paso.',
  en: 'The state of the event does not allow this step.',
  zh: '活動目前的狀態不允許此操作。',
};

/**
 * The way is draft, confirm, done. Draft and confirm can be cancelled, and cancel and done lead
 * back to draft; other steps get the refusal.
 */
export const eventMethods: Record<string, Method> = {
  create,
  website_publish_button: togglePublished,
  button_confirm: button({ from: 'draft', to: 'confirm', right: organizes, refusal }),
  button_done: button({ from: 'confirm', to: 'done', right: organizes, refusal }),
  button_cancel: button({ from: 'draft confirm', to: 'cancel', right: organizes, refusal, run: cancelRegistrations }),
  button_draft: button({ from: 'cancel done', to: 'draft', right: organizes, refusal }),
};
