import type { SearchReadReply } from '@core/server/odoo-rpc.service';
import type { OdooProvider } from '@core/server/odoo.provider';
import type { Domain, FieldList, RecordRow } from '@core/server/types';
import { withLastWrite } from '@data/same-record';
import type { ListChoices } from './list-choices';
import type { GroupReply } from './list-group';
import type { ListTable } from './list-table';

export type ListServer = Pick<OdooProvider, 'searchRead4List' | 'readGroup4List'>;

export type RowRead<T> = (offset: number, limit: number) => Promise<SearchReadReply<T>>;

/** What a list asks the server, by its table and its present choices. */
export class ListReads<T extends RecordRow> {
  /** The conditions that always hold. */
  base: Domain = [];

  private readonly fields: FieldList;
  private asked?: Promise<Domain>;

  constructor(
    private readonly table: ListTable<T>,
    private readonly choices: ListChoices<T>,
    private readonly odoo: ListServer,
  ) {
    this.fields = withLastWrite(table.fields);
  }

  /** The table's domain. What the server was asked for holds until it has failed or is forgotten. */
  scope(): Domain | Promise<Domain> {
    const scope = this.asked ?? this.table.domain?.() ?? [];
    if (Array.isArray(scope)) return scope;
    scope.catch(() => {
      if (this.asked === scope) this.forgetScope();
    });
    return (this.asked = scope);
  }

  forgetScope(): void {
    this.asked = undefined;
  }

  /** The read of the rows within a domain, which may change from one page to the next. */
  rowsOf(start: () => Domain): RowRead<T> {
    const { prepare } = this.table;
    return async (offset, limit) => {
      const page = await this.search<T>(start(), this.fields, offset, limit);
      return prepare ? { ...page, records: prepare(page.records) } : page;
    };
  }

  /** One row by its id, whatever is chosen. */
  async row(id: number): Promise<T | undefined> {
    const { model, prepare, tz } = this.table;
    const context = this.choices.context();
    const domain: Domain = [['id', '=', id]];
    const { records } = await this.odoo.searchRead4List<T>(model, domain, this.fields, context, '', 0, 1, tz);
    return (prepare ? prepare(records) : records)[0];
  }

  /** The ids of all rows within a domain, with further fields. */
  async ids(start: Domain, limit: number, more: readonly string[] = []) {
    return (await this.search<RecordRow & Record<string, unknown>>(start, ['id', ...more], 0, limit)).records;
  }

  groups(): Promise<GroupReply[]> {
    const { parameter, fields } = this.choices.grouping()!;
    const own = this.table.groupRead?.(parameter) ?? {};
    const groups = {
      groupby: [parameter],
      fields: [...new Set([...(own.fields ?? []), ...fields, ...this.sumFields()])],
      domain: [...this.base, ...this.choices.terms()],
      context: own.context ?? this.choices.context(),
      offset: 0,
      lazy: true,
      limit: false,
      orderby: own.orderby ?? false,
    };
    return this.odoo.readGroup4List<GroupReply>(this.table.model, [], groups, own.tz);
  }

  private search<R>(start: Domain, fields: FieldList, offset: number, limit: number) {
    const { choices, table } = this;
    const domain = [...start, ...choices.terms()];
    const [context, sort] = [choices.context(), choices.sort()];
    return this.odoo.searchRead4List<R>(table.model, domain, fields, context, sort, offset, limit, table.tz);
  }

  sumFields(): string[] {
    return (this.table.sums ?? []).map(({ field }) => field);
  }
}
