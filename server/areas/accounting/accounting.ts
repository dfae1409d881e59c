/*
 * Declares the models of accounting with their fields and rights, the route that prints a voucher,
 * and the step that books the sample documents. Invoices, payments and entries bring their
 * declarations from their own modules and are spread into the same record, where a model named
 * twice would keep only the later declaration. Most of the models declared here go by
 * `keepsBooks`, the same right as the entries; payment transactions go by `keepsContacts`.
 */
import type { Area } from '../../area.ts';
import { keepsContacts } from '../../base/people.ts';
import { get } from '../../http/routes.ts';
import { allOf, booleans, chars, datetimes, floats, integers, many2one } from '../../orm/fields.ts';
import { keptBy, onlyFor } from '../../orm/rights.ts';
import { entries, keepsBooks } from './entries.ts';
import { bookInvoice } from './invoice-workflow.ts';
import { invoices } from './invoices.ts';
import { BOOKED, bookPayment, payments } from './payments.ts';
import { voucher } from './voucher.ts';

/** Invoices, payments and the books. */
export const accounting: Area = {
  models: {
    'payment.transaction': {
      access: onlyFor(keepsContacts),
      fields: allOf(chars('reference state'), floats('amount'), datetimes('date_create'), {
        acquirer_id: many2one('payment.acquirer'),
        currency_id: many2one('res.currency'),
        partner_id: many2one('res.partner'),
      }),
    },
    ...invoices,
    ...payments,
    ...entries,
    'account.fiscal.position': {
      access: keptBy(keepsBooks),
      fields: allOf(chars('name'), booleans('active is_exempt'), {
        company_id: many2one('res.company'),
      }),
    },
    'account.tax': {
      access: keptBy(keepsBooks),
      fields: allOf(chars('name type_tax_use amount_type ec_group_tax_use'), booleans('active'), floats('amount'), {
        company_id: many2one('res.company'),
      }),
    },
    'account.account': {
      access: keptBy(keepsBooks),
      order: 'code',
      // Shows an account by number and name: code 572 and name Banks give "572 Banks".
      display: (account) => `${account.text('code')} ${account.text('name')}`,
      fields: allOf(chars('code name internal_type'), booleans('reconcile'), {
        company_id: many2one('res.company'),
      }),
    },
    'account.payment.term': {
      access: keptBy(keepsBooks),
      fields: allOf(chars('name note'), integers('days'), booleans('active end_of_month')),
    },
    'account.payment.method': { access: keptBy(keepsBooks), fields: chars('name code payment_type') },
    'payment.acquirer': {
      access: keptBy(keepsBooks),
      fields: allOf(chars('name provider'), booleans('website_published'), {
        journal_id: many2one('account.journal'),
        company_id: many2one('res.company'),
      }),
    },
  },
  routes: [get('/report/pdf/multi_l10n_base.multi_account_move_report/:id', voucher)],
  // The server calls this after each load of the samples, with a trusted `Env`. It gives an entry
  // to documents whose state says that they are booked but which have none yet.
  completeSamples(env) {
    // Finds the documents in one of these states whose `move_id` is empty, which a search writes
    // as false. A document that came with its entry is left out, so it isn't booked twice. The
    // order by id keeps the order of booking the same at each restore.
    const unbooked = (model: string, states: string[]) =>
      env.model(model).search(
        [
          ['state', 'in', states],
          ['move_id', '=', false],
        ],
        { order: 'id' },
      );
    // Drafts and other states are passed over: only an open or paid invoice belongs in the books.
    unbooked('account.invoice', ['open', 'paid']).forEach(bookInvoice);
    unbooked('account.payment', BOOKED).forEach(bookPayment);
  },
};
