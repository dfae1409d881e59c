/*
 * Declares the lead model: its fields, the starting values of a new lead, and what happens when
 * one is saved, won or given a customer. Team, stage and probability start from the same lookup of
 * the user's own team, so they agree with each other. After that, `followStage` keeps the
 * probability in step with the stage on saving, and `setWon` moves leads to a closing stage.
 */
import { now } from '../../orm/dates.ts';
import type { Call, Declaration } from '../../orm/declaration.ts';
import type { Env } from '../../orm/env.ts';
import {
  allOf,
  booleans,
  chars,
  count,
  dates,
  datetimes,
  emptyLists,
  floats,
  integers,
  many2many,
  many2one,
  one2many,
  ownCompany,
  total,
  untyped,
} from '../../orm/fields.ts';
import type { Rec } from '../../orm/record.ts';
import { onlyFor } from '../../orm/rights.ts';
import { toId, type Value, type Values } from '../../orm/values.ts';
import { refuse } from '../../orm/workflow.ts';
import { thread } from '../messaging/thread-fields.ts';
import { sells } from './rights.ts';

/** The first team of the user's present company that they belong to. */
const ownTeam = (env: Env): Rec | undefined =>
  env.model('crm.team').search([
    ['member_ids', 'in', [env.uid]],
    ['company_id', '=', env.user?.get('company_id')],
  ])[0];

/** The first stage that fits among those of a team and those of all teams. */
const stageOf = (env: Env, team: Value, ...terms: Value[]): Rec | undefined =>
  env.model('crm.stage').search([['team_id', 'in', [team || false, false]], ...terms])[0];

/**
 * Folded stages are passed over. A user without a team gets the first stage that belongs to no
 * team. The starting stage and the starting probability both come from here, so a change affects
 * the two together.
 */
const firstStage = (env: Env): Rec | undefined => stageOf(env, ownTeam(env)?.id, ['fold', '=', false]);

/** A stage brings its probability, unless one is written with it. */
function followStage(lead: Rec, values: Values): void {
  // Emptying the stage brings nothing, and the lead keeps the probability it has.
  const stage = values['stage_id'] ? lead.one('stage_id') : undefined;
  // The test is for the key and not its value, so a 0 written together with a stage stays 0.
  if (stage && !('probability' in values)) lead.set({ probability: stage.get('probability') });
  // Read from the lead only now, so the limits hold for a stage's probability as well as for a
  // written one. Both 0 and 100 are allowed.
  const probability = lead.number('probability');
  if (probability < 0 || probability > 100) {
    refuse(lead.env, {
      es: 'La probabilidad de cerrar el trato debe estar entre 0 % y 100 %.',
      en: 'The probability of closing the deal should be between 0% and 100%.',
      zh: '成交概率必須在 0% 到 100% 之間。',
    });
  }
}

function setWon({ env, model, records }: Call): true {
  for (const lead of records) {
    // Goes by each lead's own team, not the user's, and falls back on the stages without a team
    // through `stageOf`.
    const won = stageOf(env, lead.get('team_id'), ['probability', '=', 100], ['fold', '=', true]);
    // Where no folded stage with 100 exists, the lead keeps its stage but still counts as won,
    // with 100 and a closing time.
    model.write(lead.id, {
      stage_id: won?.id ?? lead.get('stage_id'),
      probability: 100,
      date_closed: now(),
    });
  }
  return true;
}

/** What a chosen customer brings into the form. */
function takeCustomer(values: Values, env: Env): Values {
  // An emptied customer is looked up as id 0. The right to read is demanded only of a partner that
  // was found.
  const partner = env.record('res.partner', toId(values['partner_id']) ?? 0)?.demand('read');
  if (!partner) return {};
  // A company stands for itself and a person for the parent. A person without one gives no company
  // name, while email, phone and country still come from the chosen partner.
  const company = partner.get('is_company') ? partner : partner.one('parent_id');
  return {
    partner_name: company?.get('name'),
    email_from: partner.get('email'),
    phone: partner.get('phone'),
    country_id: partner.get('country_id'),
  };
}

/** Leads and opportunities: `type` tells which. */
export const lead: Declaration = {
  access: onlyFor(sells),
  order: 'create_date desc, id desc',
  fields: allOf(
    chars('type', { initial: 'lead' }),
    chars('priority', { initial: '0' }),
    chars('name partner_name contact_name function email_from phone street city zip description'),
    chars('mobile partner_vat title_action additional_requests_state referred'),
    booleans('active opt_out additional_requests'),
    floats('planned_revenue additional_requests_value'),
    dates('date_deadline date_action'),
    datetimes('date_open date_conversion date_closed'),
    {
      title: many2one('res.partner.title'),
      state_id: many2one('res.country.state'),
      country_id: many2one('res.country'),
      team_id: many2one('crm.team', { initial: (env) => ownTeam(env)?.id }),
      user_id: many2one('res.users', { initial: (env) => env.uid }),
      supervisory: many2one('res.users'),
      prefeasibility_id: many2one('res.users'),
      tag_ids: many2many('crm.lead.tag'),
      source_id: many2one('utm.source'),
      medium_id: many2one('utm.medium'),
      company_id: ownCompany,
      stage_id: many2one('crm.stage', { initial: (env) => firstStage(env)?.id, allGroups: true }),
      partner_id: many2one('res.partner'),
      next_activity_id: many2one('crm.activity'),
      company_currency: many2one('res.currency'),
      campaign_id: many2one('utm.campaign'),
      last_activity_id: many2one('crm.activity'),
      lost_reason: many2one('crm.lost.reason'),
    },
    thread,
    floats('probability', { mean: true, initial: (env) => firstStage(env)?.get('probability') }),
    chars('fax street2 state_act quotation_stage'),
    booleans('not_need_notification'),
    integers('message_bounce doc_count activity_count'),
    floats('day_open day_close'),
    dates('date_dt_action date_start_action date_action_last'),
    {
      meeting_ids: one2many('calendar.event', 'opportunity_id'),
      meeting_count: count('meeting_ids'),
      order_ids: one2many('sale.order', 'opportunity_id'),
      sale_number: count('order_ids'),
      sale_amount_total: total('order_ids', 'amount_untaxed'),
    },
  ),
  placeholders: { ...untyped('current_inactivity_id'), ...emptyLists('inactivity_date_ids') },
  saved: followStage,
  changes: { partner_id: takeCustomer },
  methods: { action_set_won: setWon },
};
