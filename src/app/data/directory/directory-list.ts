import { signal } from '@angular/core';
import type { Domain, DomainTerm } from '@core/server/types';
import { type ListPage, PagedList } from '../paged-list';
import type { SocialListParams } from './directory.provider';
import type { NestedFieldSpec } from './field-spec';
import type { PartnerSearchParams } from './vantor-data.service';

/** One way to sort a list; `name` is the label's translation key. */
export interface DirectoryOrder {
  value: number;
  name: string;
  orderby: string;
}

interface Settings {
  /** Whose changes the list shows. */
  model?: string;
  fields: NestedFieldSpec;
  /** Records on a page. */
  step: number;
  orders: readonly DirectoryOrder[];
}

/** A list whose endpoint takes conditions. */
export interface DirectoryTable<T> extends Settings {
  read(request: SocialListParams): Promise<ListPage<T>>;
  /** The relation that holds place and specializations, where the record itself has none. */
  prefix?: string;
  /** The term for what the address names, such as one group's services only. */
  scope?(): DomainTerm | undefined;
}

/** A list of the partner search, which takes the text as a name. */
export interface PartnerTable<T> extends Settings {
  readPartners(request: PartnerSearchParams): Promise<ListPage<T>>;
}

/** What a person has set above the list. */
export interface DirectoryChoices {
  text: string;
  /** Any of the table's orders; they count in its order. */
  orders: DirectoryOrder[];
  /** Terms of the advanced filter. */
  filter: Domain;
  specializations: readonly { id: number; name: string }[];
  /** Only partners whom the user follows. */
  followed: boolean;
}

const NOTHING: DirectoryChoices = { text: '', orders: [], filter: [], specializations: [], followed: false };

/** The list of a directory screen: what differs between the screens stands in its table. */
export class DirectoryList<T extends { id: number }> extends PagedList<T> {
  private readonly chosen = signal(NOTHING);
  readonly choices = this.chosen.asReadonly();

  constructor(
    readonly table: DirectoryTable<T> | PartnerTable<T>,
    choices: Partial<DirectoryChoices> = {},
  ) {
    super(table.model, table.step);
    this.chosen.set({ ...NOTHING, ...choices });
  }

  /** Takes what was changed and reads the list anew, with so many records; everything else stays chosen. */
  choose(change: Partial<DirectoryChoices>, least = 0): Promise<void> {
    this.chosen.update((choices) => ({ ...choices, ...change }));
    return this.load(least);
  }

  protected readPage(page: number, times: number): Promise<ListPage<T>> {
    const table = { ...this.table, step: this.table.step * times };
    const choices = this.chosen();
    return 'readPartners' in table
      ? table.readPartners(partnerRequest(table, choices, page))
      : table.read(directoryRequest(table, choices, page));
  }
}

function directoryRequest<T>(table: DirectoryTable<T>, choices: DirectoryChoices, page: number): SocialListParams {
  const { fields, step } = table;
  const { text, filter, specializations } = choices;
  const search: Domain = text ? [['name', 'ilike', text], ...filter] : [...filter];
  if (specializations.length) {
    const field = [...(table.prefix ? [table.prefix] : []), 'specialization_ids.id'].join('.');
    search.push([field, 'in', specializations.map(({ id }) => id)]);
  }
  const scope = table.scope?.();
  if (scope) search.push(scope);
  return { search, fields: { items: fields, pager: [] }, sorting: sortingOf(table, choices), page, step };
}

function partnerRequest({ step, ...table }: Settings, choices: DirectoryChoices, page: number): PartnerSearchParams {
  const { text, followed } = choices;
  return {
    step,
    ...(text && { name: text }),
    page,
    sorting: sortingOf(table, choices),
    ...(followed && { follow: true }),
    fields: { items: table.fields },
  };
}

function sortingOf({ orders }: Pick<Settings, 'orders'>, choices: DirectoryChoices): string {
  const values = choices.orders.map(({ value }) => value);
  return orders
    .filter(({ value }) => values.includes(value))
    .map(({ orderby }) => orderby)
    .join(',');
}
