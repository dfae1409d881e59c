/*
 * Declares the models, access rights and fields of the sales area, and one JSON route that answers
 * with a fixed list of field names. Partners, leads and the two wizards are declared in files of
 * their own and only joined here, while the small lookup models are written out in place and share
 * one right, `sells`. Meetings have a wider rule, built from the two rights below.
 */
import type { Area } from '../../area.ts';
import { json } from '../../http/routes.ts';
import type { Right } from '../../orm/declaration.ts';
import { allOf, booleans, chars, datetimes, floats, integers, many2many, many2one } from '../../orm/fields.ts';
import { creator, either, keptBy, owner } from '../../orm/rights.ts';
import { toIds } from '../../orm/values.ts';
import { productCounters } from './counters.ts';
import { customer, FISCAL_FIELDS } from './customers.ts';
import { lead } from './leads.ts';
import { sells } from './rights.ts';
import { conversion, loss } from './wizards.ts';

/**
 * One of the three is enough: a user who sells, who created the meeting, or who is named in its
 * `user_id`. This right covers changes as well as reading.
 */
const keepsMeeting = either(sells, creator, owner('user_id'));
/**
 * `partner_ids` holds partners, so it is compared with the user's partner and not with the user's
 * id. The right is added to `read` alone, after the spread of `keptBy`, so somebody who is merely
 * invited can see a meeting but not change it. The `?.` allows for a question asked without a
 * record.
 */
const takesPart: Right = (env, meeting) => toIds(meeting?.get('partner_ids')).includes(env.partnerId);

/** Customers and vendors with their counters, leads, opportunities and meetings. */
export const crm: Area = {
  models: {
    'res.partner': customer,
    'product.template': { fields: productCounters },
    'res.partner.category': {
      access: keptBy(sells),
      fields: allOf(chars('name'), booleans('active'), integers('color')),
    },
    'res.partner.title': { access: keptBy(sells), fields: chars('name shortcut') },
    'crm.stage': {
      access: keptBy(sells),
      order: 'sequence',
      fields: allOf(chars('name'), booleans('fold'), integers('sequence'), floats('probability'), {
        team_id: many2one('crm.team'),
      }),
    },
    'crm.team': {
      access: keptBy(sells),
      fields: allOf(chars('name'), booleans('use_leads use_opportunities use_quotations use_invoices active'), {
        user_id: many2one('res.users'),
        member_ids: many2many('res.users'),
        company_id: many2one('res.company'),
      }),
    },
    'crm.lead.tag': {
      access: keptBy(sells),
      fields: allOf(chars('name'), integers('color'), {
        supervisory: many2one('res.users'),
      }),
    },
    'crm.lost.reason': {
      access: keptBy(sells),
      fields: allOf(chars('name'), booleans('active')),
    },
    'crm.activity': {
      access: keptBy(sells),
      fields: allOf(chars('name'), integers('days'), {
        team_id: many2one('crm.team'),
      }),
    },
    'utm.campaign': { access: keptBy(sells), fields: chars('name') },
    'utm.medium': { access: keptBy(sells), fields: chars('name') },
    'utm.source': { access: keptBy(sells), fields: chars('name') },
    'crm.lead': lead,
    'crm.lead2opportunity.partner': conversion,
    'crm.lead.lost': loss,
    'calendar.event': {
      access: { ...keptBy(keepsMeeting), read: either(keepsMeeting, takesPart) },
      order: 'start desc',
      fields: allOf(
        chars('name location state privacy show_as description'),
        booleans('active allday'),
        floats('duration'),
        datetimes('start stop'),
        {
          user_id: many2one('res.users'),
          partner_ids: many2many('res.partner'),
          opportunity_id: many2one('crm.lead'),
        },
      ),
    },
  },
  routes: [json('/l10n/get/partner_fields', () => ({ fields: FISCAL_FIELDS }))],
};
