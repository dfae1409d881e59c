/*
 * Declares the models and the route through which users get accounting reports. Saving a wizard
 * runs checkOptions; its check_report then collects the Books, lets the given function write a
 * document, and stores it drawn as a PDF. The browser fetches that file in a second request, which
 * download answers. The rights hang together: wizards are for those who keep the books, nobody may
 * write a file directly, and only its creator reads it.
 */
import type { Area } from '../../../area.ts';
import { Download, get, type Exchange } from '../../../http/routes.ts';
import type { Declaration } from '../../../orm/declaration.ts';
import type { Env } from '../../../orm/env.ts';
import { AccessError } from '../../../orm/errors.ts';
import {
  allOf,
  binaries,
  booleans,
  chars,
  dates,
  integers,
  many2many,
  many2one,
  one2many,
  selection,
  type Fields,
} from '../../../orm/fields.ts';
import { Rec } from '../../../orm/record.ts';
import { creator, keptBy, nobody } from '../../../orm/rights.ts';
import { toId } from '../../../orm/values.ts';
import { refuse, wizard } from '../../../orm/workflow.ts';
import { keepsBooks } from '../entries.ts';
import { drawDocument, type TableDocument } from '../table-document.ts';
import { generalLedger, trialBalance } from './account-reports.ts';
import { Books } from './books.ts';
import { statement } from './statement.ts';

/** One of some codes, of which the first holds unless another is given. */
const option = (codes: string) => selection(codes, { required: true, initial: codes.split(' ')[0] });

/**
 * Shared by the ledger and the trial balance, with movement as the default. Its codes are looked
 * up as keys in the reports, so a new code needs an entry there too.
 */
const display_account = option('movement all not_zero');

/**
 * The ledger starts out with all of these chosen. A user without a company gets the journals that
 * have none.
 */
const companyJournals = (env: Env): number[] =>
  env
    .model('account.journal')
    .search([['company_id', '=', env.user?.get('company_id') ?? false]])
    .map(({ id }) => id);

function checkOptions(options: Rec): void {
  // Dates are compared as text, which works because year, month and day stand in this order. A
  // period of a single day passes.
  if (options.text('date_to') < options.text('date_from')) {
    refuse(options.env, {
      es: 'La fecha de finalización es anterior a la fecha de inicio.',
      en: 'The end date lies before the start date.',
      zh: '結束日期早於開始日期。',
    });
  }
  // Only the ledger has this field. The check for it comes first, so that the other wizards don't
  // ask for journals they lack.
  if (options.model.field('journal_ids') && !options.many('journal_ids').length) {
    refuse(options.env, {
      es: 'Elija al menos un diario.',
      en: 'Choose at least one journal.',
      zh: '請至少選擇一個日記帳。',
    });
  }
}

/** Keeps a document for the user who asked for it, named after its title and its period. */
function store(document: TableDocument, options: Rec): Rec {
  // Nobody's own rights allow creating a file, so this goes through trust(). The content is kept
  // as base64 text, which download decodes.
  return options.env
    .trust()
    .model('base.file.report')
    .create({
      filename: `${document.title} ${options.text('date_from')} - ${options.text('date_to')}.pdf`,
      file: drawDocument(document).toString('base64'),
    });
}

/** A wizard that takes a period and options, and whose check produces a file. */
const reportWizard = (write: (books: Books) => TableDocument, fields: Fields): Declaration =>
  wizard(
    {
      fields: allOf(
        dates('date_from date_to', { required: true }),
        {
          target_move: option('posted all'),
        },
        fields,
      ),
      saved: checkOptions,
      methods: {
        default_get: ({ model, args }) => {
          // Working out defaults creates no record, so the right to create is asked for here;
          // otherwise the form would open for users who can't save it.
          if (!model.allows('create')) throw new AccessError(model.refusal());
          return model.defaults(args[0]);
        },
        check_report: ({ model, args }) => {
          // A missing id becomes 0. The right to read is demanded before the books are opened, so
          // someone else's press computes nothing.
          const options = new Rec(model, toId(args[0]) ?? 0).demand('read');
          // The document is written in full before it is stored, so a report that fails leaves no
          // file behind.
          const file = store(write(new Books(options)), options);
          return { type: 'ir.actions.act_window', res_model: 'base.file.report', res_id: file.id };
        },
      },
    },
    keepsBooks,
  );

/**
 * Takes the file by the id in the path and ignores the name that follows it. Reading is demanded
 * first, as the content is sent on unchanged.
 */
function download({ env, parts }: Exchange): Download {
  const file = new Rec(env.model('base.file.report'), toId(parts['id']) ?? 0).demand('read');
  return new Download(Buffer.from(file.text('file'), 'base64'), 'application/pdf');
}

/** The reports on the books: their definitions, their wizards and the files that these produce. */
export const reports: Area = {
  models: {
    'account.financial.report': {
      access: keptBy(keepsBooks),
      order: 'sequence',
      fields: allOf(
        // The accounts that it sums are those whose codes begin with one of its own, parted by blanks.
        chars('name account_codes'),
        booleans('have_menu is_balance_sheet'),
        integers('sequence sign'),
        {
          parent_id: many2one('account.financial.report'),
          children_ids: one2many('account.financial.report', 'parent_id'),
        },
      ),
    },
    'accounting.report': reportWizard(
      statement,
      allOf(
        {
          account_report_id: many2one('account.financial.report', { required: true, onDelete: 'cascade' }),
        },
        booleans('debit_credit monthly_comparison'),
      ),
    ),
    'account.report.general.ledger': reportWizard(generalLedger, {
      display_account,
      sortby: option('sort_date sort_journal_partner'),
      journal_ids: many2many('account.journal', { initial: companyJournals }),
    }),
    'account.balance.report': reportWizard(trialBalance, { display_account }),
    'base.file.report': {
      access: { ...keptBy(nobody), read: creator },
      isWizard: true,
      display: (file) => file.text('filename'),
      fields: allOf(chars('filename'), binaries('file')),
    },
  },
  routes: [get('/web/content/base.file.report/:id/file/:name', download)],
};
