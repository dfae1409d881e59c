import { dateTimeText } from '../../orm/dates.ts';
import type { Call, Declaration } from '../../orm/declaration.ts';
import type { Env } from '../../orm/env.ts';
import { UserError } from '../../orm/errors.ts';
import { chars, many2many, many2one } from '../../orm/fields.ts';
import type { Rec } from '../../orm/record.ts';
import { onlyFor } from '../../orm/rights.ts';
import { toId, valuesOf, type Value, type Values } from '../../orm/values.ts';
import { sells } from './rights.ts';

/** The lead on which a wizard was opened. */
const activeLead = (env: Env): Rec | undefined =>
  env.record('crm.lead', toId(env.context['active_id']) ?? 0)?.demand('read');

/** The leads that a button's context names. */
const pressedOn = ({ env, args }: Call): Rec[] => env.model('crm.lead').browse(valuesOf(args[1])['active_ids']);

/** The lead's customer, or else the partner who has its address. */
function knownCustomer(lead: Rec | undefined): Rec | undefined {
  const email = lead?.get('email_from');
  return (
    lead?.one('partner_id') ?? (email ? lead?.env.model('res.partner').search([['email', '=', email]])[0] : undefined)
  );
}

function proposedAction(lead: Rec | undefined): Value {
  if (knownCustomer(lead)) return 'exist';
  return lead?.get('partner_name') || lead?.get('contact_name') ? 'create' : 'nothing';
}

const ADDRESS = ['street', 'street2', 'city', 'zip', 'state_id', 'country_id', 'phone', 'mobile', 'fax'];

/** Makes the lead's company and its contact person, as far as it names them. The person is the customer. */
function createCustomer(lead: Rec): Value {
  const shared = {
    ...Object.fromEntries([...ADDRESS, 'user_id', 'team_id', 'company_id'].map((name) => [name, lead.get(name)])),
    email: lead.get('email_from'),
    customer: true,
  };
  const add = (values: Values): number => lead.env.model('res.partner').create({ ...shared, ...values }).id;
  const name = lead.get('partner_name');
  const company = name ? add({ name, is_company: true, company_type: 'company', vat: lead.get('partner_vat') }) : false;
  if (company && !lead.get('contact_name')) return company;
  return add({
    name: lead.get('contact_name') || lead.name,
    company_type: 'person',
    parent_id: company,
    function: lead.get('function'),
  });
}

function customerFor(wizard: Rec, lead: Rec): Value {
  if (wizard.get('action') === 'create') return lead.get('partner_id') || createCustomer(lead);
  return (wizard.get('action') === 'exist' && wizard.get('partner_id')) || lead.get('partner_id');
}

function convert(call: Call): Values {
  const [wizard] = call.records;
  const [lead] = pressedOn(call);
  if (!wizard || !lead || lead.get('type') === 'opportunity') {
    throw new UserError(
      call.env.say({
        es: 'Solo una iniciativa puede convertirse en oportunidad.',
        en: 'Only a lead can be turned into an opportunity.',
        zh: '只有线索才能转换为商机。',
      }),
    );
  }
  lead.model.write(lead.id, {
    type: 'opportunity',
    partner_id: customerFor(wizard, lead),
    user_id: wizard.get('user_id') || lead.get('user_id'),
    team_id: wizard.get('team_id') || lead.get('team_id'),
    date_conversion: dateTimeText(new Date()),
  });
  return { type: 'ir.actions.act_window', res_model: 'crm.lead', res_id: lead.id };
}

/** Turns a lead into an opportunity, for a customer that exists, a new one or none. */
export const conversion: Declaration = {
  access: onlyFor(sells),
  fields: {
    ...chars('name', { initial: 'convert' }),
    ...chars('action', { initial: (env) => proposedAction(activeLead(env)) }),
    partner_id: many2one('res.partner', { initial: (env) => knownCustomer(activeLead(env))?.id }),
    user_id: many2one('res.users', { initial: (env) => activeLead(env)?.get('user_id') }),
    team_id: many2one('crm.team', { initial: (env) => activeLead(env)?.get('team_id') }),
    opportunity_ids: many2many('crm.lead'),
  },
  methods: { action_apply: convert },
};

function lose(call: Call): void {
  const reason = call.records[0]?.get('lost_reason_id') ?? false;
  for (const lead of pressedOn(call)) {
    lead.model.write(lead.id, {
      active: false,
      probability: 0,
      lost_reason: reason,
      date_closed: dateTimeText(new Date()),
    });
  }
}

/** Gives an opportunity up, with a reason or without. It stays in its stage. */
export const loss: Declaration = {
  access: onlyFor(sells),
  fields: { lost_reason_id: many2one('crm.lost.reason') },
  methods: { action_lost_reason_apply: lose },
};
