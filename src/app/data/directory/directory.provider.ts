import { inject, Injectable } from '@angular/core';
import { OdooProvider } from '@core/server/odoo.provider';
import type { Domain } from '@core/server/types';
import type { NestedFieldSpec } from './field-spec';

/** What a directory read asks for; a key without a value isn't sent. */
export interface SocialListParams {
  /** Each endpoint answers records of its own kind only. */
  search?: Domain;
  fields?: SocialFieldsParam;
  /** Fields joined by commas, each with "_desc" appended for a descending order. */
  sorting?: string;
  /** From 1. */
  page?: number;
  /** Records on a page. */
  step?: number;
}

export interface SocialFieldsParam {
  items?: NestedFieldSpec;
  /** Empty; sent by reads that need the number of pages. */
  pager?: [];
  /** Takes the place of `items` in a member's events. */
  event_ids?: NestedFieldSpec;
}

export interface SocialPager {
  total: number;
  page_count: number;
}

export interface SocialListReply<T> {
  items: T[];
  pager?: SocialPager;
  /** How many records match the search. */
  search_count?: number;
}

/** Asks for a single record; `items` is empty when there is none for the user. */
export const oneRecord = (id: number, fields: NestedFieldSpec): SocialListParams => ({
  search: [['id', '=', id]],
  page: 1,
  fields: { items: fields },
});

/** Values of a new business, organization or group. */
export interface GenericGroupCreateForm {
  entity_name: string;
  entity_description: string;
  entity_street: string;
  entity_street2: string;
  entity_city: string;
  entity_zip: string;
  entity_specializations: number[];
  entity_country: number | null;
  entity_state: number | null;
}

export interface GenericGroupCreateReply {
  /** False when the server created nothing. */
  status: boolean;
  generic_group_id: number | string;
}

/** Speaks with the server's directory endpoints, which take forms and answer plain objects. */
@Injectable({ providedIn: 'root' })
export class DirectoryProvider {
  private readonly odoo = inject(OdooProvider);

  read<T>(path: string, { search, fields, sorting, page, step }: SocialListParams): Promise<SocialListReply<T>> {
    return this.post(path, { search, fields, sorting, page, step });
  }

  /** Sends what has a value: texts as they are, all else as JSON. */
  post<T>(path: string, params: object): Promise<T> {
    const filled = Object.entries(params).filter(([, value]) => value);
    const body = filled.map(([key, value]) => [key, typeof value === 'string' ? value : JSON.stringify(value)]);
    return this.odoo.sendRequestNormal(path, new URLSearchParams(body));
  }

  /** Sends every value; a list of ids goes joined by commas. */
  create(path: string, form: GenericGroupCreateForm): Promise<GenericGroupCreateReply> {
    const body = CREATE_KEYS.map((key) => [key, String(form[key] || '')]);
    return this.odoo.sendRequestNormal(path, new URLSearchParams(body));
  }
}

const CREATE_KEYS = [
  'entity_name',
  'entity_description',
  'entity_street',
  'entity_street2',
  'entity_city',
  'entity_zip',
  'entity_specializations',
  'entity_country',
  'entity_state',
] as const;
