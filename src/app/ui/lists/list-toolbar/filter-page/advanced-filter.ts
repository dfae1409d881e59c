import type { Domain, IdNamePair } from '@core/server/types';

/** The sections that an advanced filter can have. */
export type AdvancedFilterName = 'country_Generic' | 'price_Generic';

export interface PriceRange {
  lower: number;
  upper: number;
}

/** What was chosen: the texts that the toolbar shows, and the choices with which the filter opens again. */
export interface AdvancedFilterConfig {
  /** One one-element list for each chosen item. */
  filters: [text: string][];
  country_Generic?: IdNamePair;
  state_Generic?: IdNamePair;
  price_Generic?: PriceRange;
}

/** What the filter closes with. */
export interface AdvancedFilterResult {
  current: Domain;
  currentConfig: AdvancedFilterConfig;
}

/** The choices of the sections that are shown. */
export interface FilterChoices {
  country?: IdNamePair;
  state?: IdNamePair;
  price?: PriceRange;
}

/** The upper end stands for "no upper limit". */
export const PRICE_LIMITS: PriceRange = { lower: 0, upper: 5000 };

export function createDomain({ country, state, price }: FilterChoices, suffix = '', priceField = ''): Domain {
  const path = suffix && `${suffix}.`;
  const field = priceField || 'website_price';
  const domain: Domain = [];
  if (country) domain.push([`${path}country_id.id`, 'in', [String(country[0])]]);
  if (state) domain.push([`${path}state_id.id`, 'in', [String(state[0])]]);
  if (price) domain.push([field, '>=', price.lower]);
  if (price && price.upper !== PRICE_LIMITS.upper) domain.push([field, '<=', price.upper]);
  return domain;
}

export function createConfig({ country, state, price }: FilterChoices, priceText: string): AdvancedFilterConfig {
  const config: AdvancedFilterConfig = { filters: [] };
  if (country) {
    config.country_Generic = country;
    config.filters.push([country[1]]);
  }
  if (state) {
    config.state_Generic = state;
    config.filters.push([state[1]]);
  }
  if (price) {
    config.price_Generic = price;
    config.filters.push([priceText]);
  }
  return config;
}
