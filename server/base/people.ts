/*
 * Declares partners, users, groups, companies and named record ids, with the rights and methods
 * that go with them. A user points to a partner, and the rights on partners turn on that link:
 * people may write their own, and keepers of contacts those that no user is tied to. Groups,
 * companies and named ids are kept by nobody. Fields marked fixed, such as login, password and
 * push_tokens, are changed by code that writes to the table directly.
 */
import type { Call, Declaration, Right } from '../orm/declaration.ts';
import { AccessError, UserError } from '../orm/errors.ts';
import {
  allOf,
  booleans,
  chars,
  computed,
  datetimes,
  dates,
  floats,
  integers,
  many2many,
  many2one,
  one2many,
  pictures,
} from '../orm/fields.ts';
import type { Rec } from '../orm/record.ts';
import { either, holders, keptBy, nobody } from '../orm/rights.ts';
import { toIds, type Value, type Values } from '../orm/values.ts';

/** Groups whose members keep customers and vendors. */
export const keepsContacts = holders(
  'sales_team.group_sale_salesman',
  'purchase.group_purchase_user',
  'account.group_account_invoice',
);
/**
 * Without a partner the question is about the model as a whole, and the answer is yes.
 */
const ownPartner: Right = (env, partner) => !partner || partner.id === env.partnerId;
/** Contacts that no person signs in with. */
const contact: Right = (env, partner) => keepsContacts(env) && !partner?.many('user_ids').length;

/** People change their own language and company; all else is done elsewhere. */
const ownPreferences: Right = (env, user, values = {}) =>
  (!user || user.id === env.uid) && Object.keys(values).every((name) => ['id', 'lang', 'company_id'].includes(name));

/**
 * res.users declares no name or email of its own, though accounts.ts creates and reads both on a
 * user; they depend on the lender, partner_id.
 */
export const people: Record<string, Declaration> = {
  'res.partner': {
    order: 'name',
    searched: ['email', 'ref'],
    face: (partner) => partner.one('user_ids'),
    fields: allOf(
      chars('name surname email phone mobile fax website street street2 city zip vat ref type company_type lang tz'),
      chars('function slogan comment about_me sex facebook instagram twitter linkedin cover_properties'),
      booleans('is_company customer supplier active opt_out website_published'),
      booleans('visible_address visible_phone visible_email visible_website'),
      integers('age views'),
      floats('height weight'),
      dates('dob'),
      datetimes('date_published'),
      pictures('image image_medium image_small background_image'),
      {
        parent_id: many2one('res.partner'),
        child_ids: one2many('res.partner', 'parent_id'),
        user_ids: one2many('res.users', 'partner_id'),
        company_id: many2one('res.company'),
        country_id: many2one('res.country'),
        state_id: many2one('res.country.state'),
        push_tokens: { type: 'json', secret: true, fixed: true },
      },
    ),
    access: { create: keepsContacts, write: either(ownPartner, contact), unlink: contact },
    methods: { set_token: setToken },
  },
  'res.users': {
    order: 'name',
    lender: 'partner_id',
    searched: ['login'],
    fields: allOf(
      chars('login', { fixed: true }),
      chars('tz im_status im_user_status'),
      chars('lang', { initial: (env) => env.lang }),
      chars('password signup_token', { secret: true, fixed: true }),
      datetimes('signup_expiration', { secret: true, fixed: true }),
      booleans('active', { initial: true }),
      datetimes('login_date', { fixed: true }),
      {
        partner_id: many2one('res.partner'),
        company_id: many2one('res.company', { initial: 1 }),
        company_ids: many2many('res.company', { initial: [1] }),
        groups_id: many2many('res.groups'),
        groups: computed('json', (user) => user.many('groups_id').map((group) => group.text('xml_id'))),
      },
    ),
    access: { create: nobody, write: ownPreferences, unlink: nobody },
    saved: checkPreferences,
    methods: {
      // Answers for the user of the session, whatever record the call names.
      has_group: ({ env, args }) => env.holds(String(args[0])),
      // Takes one group or a list: flat turns 'a' and ['a'] alike into ['a'], and the answer maps
      // each name to true or false.
      has_groups: ({ env, args }) =>
        Object.fromEntries([args[0]].flat().map((group) => [String(group), env.holds(String(group))])),
      preference_save: () => true,
    },
  },
  'res.groups': {
    order: 'name',
    fields: chars('name xml_id'),
    access: keptBy(nobody),
  },
  'res.company': {
    order: 'name',
    fields: allOf(chars('name city street zip phone email website vat'), pictures('logo'), {
      partner_id: many2one('res.partner'),
      currency_id: many2one('res.currency'),
      country_id: many2one('res.country'),
      state_id: many2one('res.country.state'),
    }),
    access: keptBy(nobody),
    methods: { name_search: searchCompanies },
  },
  'ir.model.data': {
    fields: allOf(chars('module name model'), integers('res_id'), {
      complete_name: computed('char', (entry) => `${entry.text('module')}.${entry.text('name')}`),
    }),
    access: keptBy(nobody),
    methods: {
      // Finds the entry by its computed module.name, so module x and name y answer to 'x.y'. An
      // unknown name gives false, not an error.
      xmlid_to_res_id: ({ model, args }) =>
        model.search([['complete_name', '=', args[0]]])[0]?.number('res_id') ?? false,
    },
  },
};

/**
 * Reads the companies from the user and not from the values, so the record must already carry the
 * change when this runs. Only keys present in the values are checked, and an empty company or
 * language passes.
 */
function checkPreferences(user: Rec, values: Values): void {
  const { env } = user;
  // With company_ids [1, 3], choosing 3 passes and choosing 2 throws.
  if (values['company_id'] && !toIds(user.get('company_ids')).includes(user.number('company_id'))) {
    throw new UserError(
      env.say({
        es: 'La compañía elegida no está entre las permitidas para este usuario.',
        en: 'The chosen company is not in the allowed companies for this user.',
        zh: '所選公司不在該使用者允許的公司之列。',
      }),
    );
  }
  if (values['lang'] && !env.model('res.lang').search([['code', '=', values['lang']]]).length) {
    throw new UserError(`Invalid language code: ${String(values['lang'])}`);
  }
}

/** The device's push token is kept with the user's own partner. */
function setToken({ env, args, kwargs: { token, lan, add } }: Call): true {
  // Only the first record counts, even if the call names several.
  const partner = env.model('res.partner').browse(args[0])[0];
  if (!partner || partner.id !== env.partnerId) throw new AccessError(env.model('res.partner').refusal());
  const tokens = (partner.get('push_tokens') || []) as Values[];
  // The token is taken out first in either case, so registering it again replaces its lan instead
  // of adding a duplicate.
  const others = tokens.filter((known) => known['token'] !== token);
  // With tokens A and B stored, adding B gives A and the new B, while a call without add leaves A
  // alone. An empty token is never stored.
  partner.model.table.change(partner.id, { push_tokens: add && token ? [...others, { token, lan }] : others });
  return true;
}

/** For their preferences, people choose among their own companies only. */
function searchCompanies({ env, model, args, kwargs }: Call): Value {
  // Positional arguments win; the named ones fill in only where a position is undefined.
  const [name = kwargs['name'], domain = kwargs['args']] = args;
  // The limit applies only when the context carries user_preference. Without a user the list of
  // ids is empty, so no company qualifies.
  const own = env.context['user_preference'] ? [['id', 'in', env.user?.get('company_ids') ?? []]] : [];
  // A domain that is not a list is dropped, and the limit to own companies is added after whatever
  // the caller asked for.
  return model.nameSearch(name, [...(Array.isArray(domain) ? domain : []), ...own], kwargs['limit']);
}
