import type { OdooProvider } from '@core/server/odoo.provider';
import type { FormValues } from '@ui/forms/form/form-fields';
import type { FormState, FoundRecord, SentForm } from '@ui/forms/form/form-state';
import { isSameIn } from '@ui/forms/form/same-values';
import { addedLines, type SavedIds } from '@ui/forms/form/sent-lines';

type Server = Pick<OdooProvider, 'call' | 'getContext'>;

/** Where the saved records are. */
interface Source {
  odoo: Server;
  model: string;
  knows(model: string, id: number): boolean;
  read(id: number): Promise<object | null | undefined> | undefined;
}

/** The ids of the records that the user has made since one of them, the newest first. */
function ownRecords(odoo: Server, model: string, since: number, limit: number): Promise<number[]> {
  const own = [
    ['create_uid', '=', odoo.getContext().uid],
    ['id', '>', since],
  ];
  return odoo.call(model, 'search', [own, 0, limit, 'id desc']);
}

/** Before a new record is made: the newest one of its user. What is newer afterwards may be it. */
export const newestOf = (odoo: Server, model: string): Promise<number | undefined> =>
  ownRecords(odoo, model, 0, 1).then(
    ([id = 0]) => id,
    () => undefined,
  );

/** A save that got no answer, and may have gone through all the same. */
export class LostSave {
  constructor(
    readonly sent: SentForm,
    /** 0 for a new record. */
    private readonly id: number,
    private readonly newestBefore?: Promise<number | undefined>,
  ) {}

  /** Sent twice, it would leave two records or lines. */
  get adds(): boolean {
    return !this.id || Object.values(this.sent.lines).some((lines) => addedLines(lines).length);
  }

  /** All else may be repeated as it is, also where it was done. */
  get isOnce(): boolean {
    return this.adds || Object.values(this.sent.lines).some(({ deleted }) => deleted.length);
  }

  /** The saved record that holds what was sent. */
  async find<T>(
    form: FormState<T>,
    { odoo, model, knows, read }: Source,
  ): Promise<(FoundRecord & { id: number }) | undefined> {
    const { changed, lines } = this.sent;
    const newest = await this.newestBefore;
    if (!this.id && newest === undefined) return undefined;
    for (const id of this.id ? [this.id] : await ownRecords(odoo, model, newest!, 10)) {
      // That is another form's, however alike they are.
      if (!this.id && knows(model, id)) continue;
      const record = (await read(id)) as FormValues | undefined;
      if (!record || (!this.id && !isSameIn(form, changed, record))) continue;
      const found: Record<string, SavedIds> = {};
      for (const [name, sent] of Object.entries(lines)) {
        const ids = await form.fields[name]!.editor!.find(record[name], sent);
        if (ids) found[name] = ids;
      }
      if (Object.keys(found).length === Object.keys(lines).length) return { id, record, lines: found };
    }
    return undefined;
  }
}
