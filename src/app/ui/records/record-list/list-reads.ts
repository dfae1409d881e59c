import type { OdooProvider } from '@core/server/odoo.provider';
import type { Domain, FieldList, RecordRow } from '@core/server/types';
import type { ListChoices } from './list-choices';
import type { GroupReply } from './list-group';
import type { ListTable } from './list-table';
import type { RowSource } from './paged-rows';

export type ListServer = Pick<OdooProvider, 'searchRead4List' | 'readGroup4List'>;

/** What a list asks the server, by its table and its present choices. */
export class ListReads<T extends RecordRow> {
  /** The conditions that always hold. */
  base: Domain = [];

  private asked?: Promise<Domain>;

  constructor(
    private readonly table: ListTable<T>,
    private readonly choices: ListChoices<T>,
    private readonly odoo: ListServer,
  ) {}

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

  source(start: () => Domain): RowSource<T> {
    const { fields, prepare } = this.table;
    return {
      ids: (limit) => this.search(start(), ['id'], 0, limit),
      rows: async (offset, limit) => {
        const page = await this.search<T>(start(), fields, offset, limit);
        return prepare ? { ...page, records: prepare(page.records) } : page;
      },
    };
  }

  /** All that match, each with what the sums need. */
  async figures(limit: number): Promise<(RecordRow & Record<string, unknown>)[]> {
    const fields = ['id', ...this.sumFields()];
    return (await this.search<RecordRow & Record<string, unknown>>(this.base, fields, 0, limit)).records;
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

  private sumFields(): string[] {
    return (this.table.sums ?? []).map(({ field }) => field);
  }
}
