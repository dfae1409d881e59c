/*
 * Two wizards act on the leads a call was opened from: one converts a lead into an opportunity,
 * the other gives leads up. The wizard's own record holds just the user's choices; the leads come
 * from the active records of the environment. The conversion proposes its defaults from the first
 * lead, and applying it finds that lead again, settles the customer and then writes everything in
 * one step.
 */
import { now } from '../../orm/dates.ts';
import type { Call } from '../../orm/declaration.ts';
import type { Env } from '../../orm/env.ts';
import { allOf, chars, many2many, many2one } from '../../orm/fields.ts';
import type { Rec } from '../../orm/record.ts';
import type { Value, Values } from '../../orm/values.ts';
import { activeRecords, refuse, wizard } from '../../orm/workflow.ts';
import { sells } from './rights.ts';

/**
 * With nothing selected this is undefined, which the defaults tolerate and convert refuses.
 */
const activeLead = (env: Env): Rec | undefined => activeRecords(env, 'crm.lead')[0];

/** The lead's customer, or else the partner who has its address. */
function knownCustomer(lead: Rec | undefined): Rec | undefined {
  // An empty address is not searched for, or a lead without one could match a partner that has
  // none either.
  const email = lead?.get('email_from');
  return (
    lead?.one('partner_id') ?? (email ? lead?.env.model('res.partner').search([['email', '=', email]])[0] : undefined)
  );
}

/**
 * A known customer goes before the names on the lead. With partner_name set, a matching address
 * gives 'exist' and no match gives 'create'; without a match or either name it is 'nothing'.
 */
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
  // The person made below gets this id as parent, so the company has to be created first.
  const company = name ? add({ name, is_company: true, company_type: 'company', vat: lead.get('partner_vat') }) : false;
  if (company && !lead.get('contact_name')) return company;
  return add({
    name: lead.get('contact_name') || lead.name,
    company_type: 'person',
    parent_id: company,
    function: lead.get('function'),
  });
}

function customerFor(choice: Rec, lead: Rec): Value {
  // A customer already on the lead wins over 'create', so no second one is made for it. Choosing
  // 'exist' without a partner, or 'nothing', also keeps what the lead has.
  if (choice.get('action') === 'create') return lead.get('partner_id') || createCustomer(lead);
  return (choice.get('action') === 'exist' && choice.get('partner_id')) || lead.get('partner_id');
}

function convert({ env, records: [choice] }: Call): Values {
  const lead = activeLead(env);
  // A lead that is already an opportunity is refused, so the wizard cannot be applied to it twice.
  if (!choice || !lead || lead.get('type') === 'opportunity') {
    refuse(env, {
      es: 'Solo una iniciativa puede convertirse en oportunidad.',
      en: 'Only a lead can be turned into an opportunity.',
      zh: '只有線索才能轉換為商機。',
    });
  }
  lead.model.write(lead.id, {
    type: 'opportunity',
    partner_id: customerFor(choice, lead),
    user_id: choice.get('user_id') || lead.get('user_id'),
    team_id: choice.get('team_id') || lead.get('team_id'),
    date_conversion: now(),
  });
  return { type: 'ir.actions.act_window', res_model: 'crm.lead', res_id: lead.id };
}

/** Turns a lead into an opportunity, for a customer that exists, a new one or none. */
export const conversion = wizard(
  {
    fields: allOf(
      chars('name', { initial: 'convert' }),
      chars('action', { initial: (env) => proposedAction(activeLead(env)) }),
      {
        partner_id: many2one('res.partner', { initial: (env) => knownCustomer(activeLead(env))?.id }),
        user_id: many2one('res.users', { initial: (env) => activeLead(env)?.get('user_id') }),
        team_id: many2one('crm.team', { initial: (env) => activeLead(env)?.get('team_id') }),
        opportunity_ids: many2many('crm.lead'),
      },
    ),
    methods: { action_apply: convert },
  },
  sells,
);

function lose({ env, records }: Call): void {
  // Read once and shared by all the leads; no choice is stored as false.
  const reason = records[0]?.get('lost_reason_id') ?? false;
  for (const lead of activeRecords(env, 'crm.lead')) {
    lead.model.write(lead.id, {
      active: false,
      probability: 0,
      lost_reason: reason,
      date_closed: now(),
    });
  }
}

/** Gives an opportunity up, with a reason or without. It stays in its stage. */
export const loss = wizard(
  {
    fields: { lost_reason_id: many2one('crm.lost.reason') },
    methods: { action_lost_reason_apply: lose },
  },
  sells,
);
