import { TestBed } from '@angular/core/testing';
import { OdooProvider } from '@core/server/odoo.provider';
import type { IdNamePair } from '@core/server/types';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { createConfig, createDomain, type FilterChoices } from './advanced-filter';
import { AdvancedFilterPage } from './advanced-filter.page';

const ECUADOR: IdNamePair = [68, 'Ecuador'];
const PERU: IdNamePair = [173, 'Perú'];
const GUAYAS: IdNamePair = [412, 'Guayas'];
const LIMA: IdNamePair = [700, 'Lima'];

describe('terms and summary', () => {
  // The upper price of 1000 lies below the limit of 5000, so this range gives two terms.
  const all: FilterChoices = { country: ECUADOR, state: GUAYAS, price: { lower: 200, upper: 1000 } };

  // Ids are expected as strings in a list, so 68 becomes `['68']`. An upper price of 5000 equals
  // the limit and adds no `<=` term, while a lower price of 0 still adds its `>=`. The relation
  // goes before country and state only; the price field is taken as given.
  it.each([
    ['nothing', {}, undefined, undefined, []],
    ['a country', { country: ECUADOR }, undefined, undefined, [['country_id.id', 'in', ['68']]]],
    ['no upper limit', { price: { lower: 0, upper: 5000 } }, undefined, undefined, [['website_price', '>=', 0]]],
    [
      'all, behind a relation',
      all,
      'generic_group_id',
      'list_price',
      [
        ['generic_group_id.country_id.id', 'in', ['68']],
        ['generic_group_id.state_id.id', 'in', ['412']],
        ['list_price', '>=', 200],
        ['list_price', '<=', 1000],
      ],
    ],
  ])('searches for %s', (_, choices, suffix, priceField, expected) => {
    expect(createDomain(choices, suffix, priceField)).toEqual(expected);
  });

  // A price adds only its label to the texts; its numbers are kept in `price_Generic`.
  it('sums up what was chosen, and only that', () => {
    expect(createConfig({}, 'Precio')).toEqual({ filters: [] });
    expect(createConfig(all, 'Precio')).toEqual({
      filters: [['Ecuador'], ['Guayas'], ['Precio']],
      country_Generic: ECUADOR,
      state_Generic: GUAYAS,
      price_Generic: { lower: 200, upper: 1000 },
    });
  });
});

describe('AdvancedFilterPage', () => {
  // The open questions, each with the function that answers it. A question has no entry until the
  // page has asked it.
  let answers: Record<string, (rows: IdNamePair[]) => void>;

  beforeEach(() => {
    answers = {};
    // The read of countries passes no domain and is filed under its model. A read of states is
    // filed by the country id in its domain, such as `states of 68`, so that two of them can be
    // open at once.
    const callPublic = (model: string, _method: string, [, domain]: [string, [[string, string, number]]]) =>
      new Promise((answer) => (answers[domain ? `states of ${domain[0][2]}` : model] = answer));
    TestBed.configureTestingModule({
      providers: [{ provide: OdooProvider, useValue: { callPublic } }],
    });
  });

  async function open(inputs: Partial<Record<keyof AdvancedFilterPage, unknown>>) {
    const fixture = TestBed.createComponent(AdvancedFilterPage);
    const dismiss = vi.fn();
    const modal = Object.assign(document.createElement('ion-modal'), { dismiss });
    // The page has to sit inside the modal, since it closes by way of its own host element.
    modal.append(fixture.nativeElement as HTMLElement);
    document.body.replaceChildren(modal);
    // Set before the first wait, because `ngOnInit` reads the inputs once.
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    await fixture.whenStable();
    const answer = async (asked: string, rows: IdNamePair[]) => {
      // Fails if the page hasn't asked this yet, so each call also checks that the question was
      // put.
      answers[asked]!(rows);
      // A timer runs after the waiting promise callbacks, so the page has taken the answer in, and
      // has asked what follows from it, before the test goes on.
      await new Promise((done) => setTimeout(done));
      await fixture.whenStable();
    };
    const field = (name: string) => modal.querySelector(`.${name} button`) as HTMLButtonElement;
    const result = () => {
      // Presses the last button of the sheet's foot and returns what the page closed with.
      modal.querySelector<HTMLButtonElement>('.sheet-foot button:last-child')!.click();
      return dismiss.mock.lastCall?.[0] as unknown;
    };
    const choose = async (country: IdNamePair) => {
      fixture.componentInstance['chooseCountry'](country);
      await fixture.whenStable();
    };
    return { answer, choose, dismiss, field, result };
  }

  // Holds a price although only the country section is shown, so the price must be missing from
  // the results.
  const restored = {
    listFilters: ['country_Generic'],
    currentConfig: {
      filters: [],
      country_Generic: ECUADOR,
      state_Generic: GUAYAS,
      price_Generic: { lower: 200, upper: 400 },
    },
  };

  it('restores the choices of its sections; the states follow the countries', async () => {
    const { answer, field, result } = await open(restored);
    // The state is restored already, but its field stays locked until there are states to choose
    // from.
    expect(field('state').disabled).toBe(true);
    await answer('res.country', [ECUADOR, PERU]);
    await answer('states of 68', [GUAYAS]);
    expect(field('state').disabled).toBe(false);
    expect(result()).toEqual({
      current: [
        ['country_id.id', 'in', ['68']],
        ['state_id.id', 'in', ['412']],
      ],
      currentConfig: { filters: [['Ecuador'], ['Guayas']], country_Generic: ECUADOR, state_Generic: GUAYAS },
    });
  });

  it('a new country takes the state away, and only its own states arrive', async () => {
    const { answer, choose, field, result } = await open(restored);
    await answer('res.country', [ECUADOR, PERU]);
    await choose(PERU);
    // Perú's states arrive first and Ecuador's empty answer last. If the late one counted, it
    // would clear the list and lock the field again.
    await answer('states of 173', [LIMA]);
    await answer('states of 68', []);
    expect(field('state').disabled).toBe(false);
    expect(field('state').textContent).not.toContain('Guayas');
    expect(result()).toMatchObject({ current: [['country_id.id', 'in', ['173']]] });
  });

  it('a country without states gives up the state', async () => {
    const { answer, field, result } = await open(restored);
    await answer('res.country', [ECUADOR]);
    await answer('states of 68', []);
    expect(field('state').disabled).toBe(true);
    expect(result()).toMatchObject({ current: [['country_id.id', 'in', ['68']]] });
  });

  it('closes at once when it has nothing to ask', async () => {
    const { dismiss } = await open({ listFilters: [] });
    // Closing without a result tells the opener to leave its filter as it is.
    expect(dismiss).toHaveBeenCalledExactlyOnceWith(undefined);
  });
});
