/*
 * Asks for a country, one of its states and a price range, and turns the answers into a search
 * domain and a summary for the button. Opening restores the last choices first, then reads the
 * countries, and after them the states of the chosen country. The choices live in three signals,
 * which stay undefined where nothing was chosen. Both ways of confirming go through `close`, which
 * hands the result to whoever opened the sheet.
 */
import {
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  ElementRef,
  inject,
  input,
  type OnInit,
  signal,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { injectTranslate } from '@core/i18n/inject-translate';
import { TranslatePipe } from '@core/i18n/translate';
import { OdooProvider } from '@core/server/odoo.provider';
import type { Domain, IdNamePair } from '@core/server/types';
import { Newest } from '@core/tools/newest';
import type { RangeCustomEvent } from '@ionic/core/components';
import { defineCustomElement } from '@ionic/core/components/ion-range.js';
import { SheetComponent } from '@ui/basics/sheet/sheet.component';
import { closeSheet } from '@ui/basics/sheet/sheet.service';
import { SelectComponent } from '@ui/forms/select/select.component';
import {
  type AdvancedFilterConfig,
  type AdvancedFilterName,
  type AdvancedFilterResult,
  createConfig,
  createDomain,
  type FilterChoices,
  PRICE_LIMITS,
  type PriceRange,
} from './advanced-filter';

// The bare element: the kit's wrapper of a form control would put the forms library into the start bundle.
defineCustomElement();

/** Narrows a directory list by country, state and price. Closes with an `AdvancedFilterResult`, or with nothing. */
@Component({
  selector: 'app-advanced-filter',
  imports: [FormsModule, SelectComponent, SheetComponent, TranslatePipe],
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  templateUrl: './advanced-filter.page.html',
  styleUrl: './advanced-filter.page.css',
})
export class AdvancedFilterPage implements OnInit {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly odoo = inject(OdooProvider);
  private readonly translate = injectTranslate();

  /** The sections to show. */
  readonly listFilters = input<readonly AdvancedFilterName[]>([]);
  readonly current = input<Domain>();
  /** What was chosen last time. */
  readonly currentConfig = input<AdvancedFilterConfig>();
  /** The relation that leads to country and state. */
  readonly suffix = input<string>();
  /**
   * The whole name of the price field, not a prefix. Without it `createDomain` searches
   * `website_price`.
   */
  readonly price_suffix = input<string>();

  protected readonly limits = PRICE_LIMITS;
  protected readonly hasCountry = computed(() => this.listFilters().includes('country_Generic'));
  protected readonly hasPrice = computed(() => this.listFilters().includes('price_Generic'));

  protected readonly countries = signal<IdNamePair[] | undefined>(undefined);
  /** Undefined while the country has none, or none are known. */
  protected readonly states = signal<IdNamePair[] | undefined>(undefined);
  protected readonly country = signal<IdNamePair | undefined>(undefined);
  protected readonly state = signal<IdNamePair | undefined>(undefined);
  /**
   * Undefined adds no price term at all, whereas the full range from 0 to 5000 still adds `>= 0`.
   */
  protected readonly price = signal<PriceRange | undefined>(undefined);

  /**
   * Tells a state read whether a later one has been started, since answers can arrive in another
   * order than the questions.
   */
  private readonly stateReads = new Newest();

  ngOnInit(): void {
    if (!this.hasCountry() && !this.hasPrice()) {
      closeSheet(this.host);
      return;
    }
    // Before the reads: the states are asked for by the country that is restored here.
    this.restoreConfig();
    if (this.hasCountry()) void this.loadIds_country_Generic();
  }

  /** A state belongs to its country, so another country takes it away. */
  protected chooseCountry(country: IdNamePair): void {
    this.country.set(country);
    this.state.set(undefined);
    // Emptied at once, so that the former country's states can't be chosen while the new ones are
    // on their way.
    this.states.set(undefined);
    void this.loadIds_state_Generic();
  }

  protected choosePrice(change: Event): void {
    // An `ion-range` gives an object with `lower` and `upper` only when it has two knobs; with one
    // it gives a bare number, and this cast would be wrong.
    this.price.set((change as RangeCustomEvent).detail.value as PriceRange);
  }

  protected onClick_Ok(): void {
    const choices: FilterChoices = { country: this.country(), state: this.state(), price: this.price() };
    this.close({
      current: createDomain(choices, this.suffix(), this.price_suffix()),
      currentConfig: createConfig(choices, this.translate('SALE_VIEW_PRICELIST_ITEMLIST_LABEL_PRICE')),
    });
  }

  protected onClick_Clean(): void {
    // An empty domain is a result too: the opener applies it and so lifts the filter, whereas
    // closing without a result changes nothing.
    this.close({ current: [], currentConfig: { filters: [] } });
  }

  private close(result: AdvancedFilterResult): void {
    closeSheet(this.host, result);
  }

  /**
   * Takes over only what belongs to a section on show. A remembered price without its section
   * would otherwise narrow the list unseen.
   */
  private restoreConfig(): void {
    const config = this.currentConfig();
    if (this.hasCountry()) {
      this.country.set(config?.country_Generic);
      this.state.set(config?.state_Generic);
    }
    if (this.hasPrice()) this.price.set(config?.price_Generic);
  }

  private async loadIds_country_Generic(): Promise<void> {
    const countries = await this.names('res.country', []);
    // Without countries no states are asked for either. A restored country and state stay set, and
    // still count when the sheet is confirmed.
    if (!countries?.length) return;
    this.countries.set(countries);
    await this.loadIds_state_Generic();
  }

  private async loadIds_state_Generic(): Promise<void> {
    const country = this.country();
    if (!country) return;
    // Started before the wait. If Ecuador is asked for and then Perú, Ecuador's late answer finds
    // itself outdated and is dropped.
    const isNewest = this.stateReads.start();
    const states = await this.names('res.country.state', ['', [['country_id', '=', country[0]]]]);
    // A failed read leaves the chosen state as it was; only an answer that is empty takes it away,
    // below.
    if (!states || !isNewest()) return;
    this.states.set(states.length ? states : undefined);
    if (!states.length) this.state.set(undefined);
  }

  /** Undefined where the server could not be asked: the choice then stays out of reach, without a message. */
  private async names(model: string, args: unknown[]): Promise<IdNamePair[] | undefined> {
    const answer = await this.odoo.callPublic(model, 'name_search', args, { limit: 0 }).catch(() => undefined);
    return Array.isArray(answer) ? (answer as IdNamePair[]) : undefined;
  }
}
