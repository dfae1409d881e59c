/*
 * An office's address as profiles nest it, and the fields to request for it.
 */
import type { Pair, Text } from '@core/server/types';
import { names } from '../names';

export interface Office {
  id: number;
  name: string;
  city: Text;
  country_id: Pair;
  state_id: Pair;
  zip: Text;
  street: Text;
}

export const officeListModel = names('name city country_id state_id zip street');
