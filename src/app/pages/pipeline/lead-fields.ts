/*
 * Describes the inputs of the lead form as data: a kind, a label and, for links to other records,
 * a model to search. The searches receive the user's uid and company, and the fields that use
 * either are marked needsUser. The closing satisfies checks the entries against Lead but keeps
 * their exact types, which lets the opportunity form take single fields out and alter them.
 */
import type { Domain } from '@core/server/types';
import type { Lead } from '@data/erp/pipeline.models';
import { everyName, type FormFields } from '@ui/forms/form/form-fields';

/** With these the server offers users whom its own rules would hide. */
const USERS_CONTEXT = {
  exclude_rule: true,
  default_groups_ref: ['base.group_user', 'base.group_partner_manager', 'sales_team.group_sale_salesman_all_leads'],
};

/**
 * Company 3 gives [['company_ids', '=', [3]]]; the id is wrapped in a list because the field holds
 * several companies.
 */
const usersOf = (company: number): Domain => [['company_ids', '=', [company]]];

/** The fields of a lead's form, on which the form of an opportunity builds. */
export const leadFields = {
  name: { kind: 'text', label: 'CRM_COMUN_NAME', required: true },
  partner_id: {
    kind: 'one',
    label: 'CRM_COMUN_CLIENT',
    model: 'res.partner',
    needsUser: true,
    // Both conditions must hold, since a domain without an operator joins its terms with "and".
    search: ({ company }) =>
      everyName([
        ['customer', '=', true],
        ['company_id', '=', company],
      ]),
  },
  partner_name: { kind: 'text', label: 'CRM_COMUN_COMPANY_NAME' },
  partner_vat: { kind: 'text', label: 'CRM_VAT_NUMBER' },
  user_id: {
    kind: 'one',
    label: 'CRM_COMUN_SALEPERSON',
    model: 'res.users',
    needsUser: true,
    search: ({ company }) => ({ ...everyName(usersOf(company)), context: USERS_CONTEXT }),
  },
  team_id: {
    kind: 'one',
    label: 'CRM_SALETEAM',
    model: 'crm.team',
    search: () => everyName([['use_leads', '=', true]]),
  },
  contact_name: { kind: 'text', label: 'CRM_CONTACT_NAME' },
  email_from: { kind: 'email', label: 'CRM_COMUN_EMAIL' },
  function: { kind: 'text', label: 'CRM_FUNCTION' },
  phone: { kind: 'tel', label: 'CRM_COMUN_PHONE' },
  mobile: { kind: 'tel', label: 'CRM_COMUN_MOBILE' },
  fax: { kind: 'tel', label: 'CRM_COMUN_FAX' },
  supervisory: {
    kind: 'one',
    label: 'CRM_COMUN_SUPERVISORY',
    model: 'res.users',
    required: true,
    needsUser: true,
    // Leaves out the current user: for uid 7 in company 3 the terms are ['id', '!=', 7] and
    // ['company_ids', '=', [3]].
    search: ({ uid, company }) => ({ ...everyName([['id', '!=', uid], ...usersOf(company)]), context: USERS_CONTEXT }),
  },
  tag_ids: { kind: 'several', label: 'CRM_COMUN_TAGS', model: 'crm.lead.tag', search: () => ({}) },
  planned_revenue: { kind: 'money', label: 'CRM_COMUN_REVENUE', half: true },
  probability: { kind: 'number', label: 'CRM_COMUN_PROBABILITY_PERCENT', half: true },
  date_deadline: { kind: 'day', label: 'CRM_COMUN_EXPCLOSING' },
  description: { kind: 'area', label: 'CRM_COMUN_INTERNAL_NOTES', rows: 6 },
} satisfies FormFields<Lead>;
