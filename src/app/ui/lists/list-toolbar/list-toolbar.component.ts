/*
 * Builds the row of buttons above a list and opens the matching picker or sheet for each. The
 * screen's inputs flow into writable signals, `choices` turns these into buttons, and a tap writes
 * the signal and emits the new value. The button therefore shows a choice before the screen has
 * reacted, and the next change of an input overrides it. Leaving a picker without an answer
 * changes and emits nothing. Only the specializations are read from the server here, and a failed
 * read is tried again after a sign-in.
 */
import {
  booleanAttribute,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  model,
  type OnInit,
  output,
} from '@angular/core';
import { injectTranslate } from '@core/i18n/inject-translate';
import { OdooProvider } from '@core/server/odoo.provider';
import type { Domain } from '@core/server/types';
import { onSignIn } from '@core/session/on-sign-in';
import { idle } from '@core/tools/idle';
import { Loadable } from '@core/tools/loadable';
import { SheetService } from '@ui/basics/sheet/sheet.service';
import { SelectSheet } from '@ui/forms/select/select-sheet';
import { type BarChoice, ChoiceBarComponent } from './choice-bar.component';
import type { AdvancedFilterConfig, AdvancedFilterName, AdvancedFilterResult } from './filter-page/advanced-filter';
import { OptionPicker } from './option-picker';
import type { FilterbyOption, GroupbyOption, OrderbyOption } from './options';

/** What a business does. */
export interface Specialization {
  id: number;
  name: string;
}

/**
 * The choices above a list. It only shows and hands back: the screen applies what was chosen. A list that is
 * missing or empty has no button.
 *
 * `Filter` is a `FilterbyOption`, or a `Domain` where the screen has the advanced filter; `Order` is one
 * `OrderbyOption`, or a list of them with `orderMultiple`.
 */
@Component({
  selector: 'list-toolbar, app-list-toolbar',
  imports: [ChoiceBarComponent],
  template: `<app-choice-bar
    [datasTotal]="datasTotal()"
    [pagerTotal]="pagerTotal()"
    [counting]="counting()"
    [choices]="choices()"
  />`,
})
export class ListToolbarComponent<
  Filter extends FilterbyOption | Domain,
  Order extends OrderbyOption | OrderbyOption[],
> implements OnInit {
  private readonly odoo = inject(OdooProvider);
  private readonly picker = inject(OptionPicker);
  private readonly select = inject(SelectSheet);
  private readonly sheets = inject(SheetService);
  private readonly translate = injectTranslate();

  readonly groupbyList = input<readonly GroupbyOption[]>();
  readonly groupbyValue = input<GroupbyOption>();
  readonly filterbyList = input<readonly FilterbyOption[]>();
  readonly filterbyValue = input<Filter>();
  readonly orderbyList = input<readonly OrderbyOption[]>();
  readonly orderbyValue = input<Order>();
  /**
   * With this on, `orderbyValue` and `ChangeListOrder` carry a list of orders instead of one.
   */
  readonly orderMultiple = input(false, { transform: booleanAttribute });
  readonly showfilterFavorites = input(false, { transform: booleanAttribute });
  readonly filterFavorites = input(false, { transform: booleanAttribute });
  /** The sections of the advanced filter. */
  readonly advancedFilterModalList = input<readonly AdvancedFilterName[]>();
  /**
   * The domain that is in force. The button shows the words of `advancedFilterModalStatus` only
   * while this has terms.
   */
  readonly advancedFilterbyValue = input<Filter>();
  /** The relation that leads to country and state. */
  readonly advancedFilterSuffix = input<string>();
  /**
   * Names the price field itself, and is passed on as it is.
   */
  readonly advancedPriceSuffix = input<string>();
  /** What the advanced filter has chosen, in words. */
  readonly advancedFilterModalStatus = model<AdvancedFilterConfig>({ filters: [] });
  readonly specializationShow = input(false, { transform: booleanAttribute });
  readonly specializationValue = input<readonly Specialization[]>();
  /** Buttons of the screen's own; they come first. */
  readonly ownChoices = input<readonly BarChoice[]>([]);
  /**
   * This and the two totals go straight to the bar, which shows the numbers only when both are
   * above 0.
   */
  readonly counting = input(false);
  readonly datasTotal = input<number>();
  readonly pagerTotal = input<number>();

  readonly ChangeListGroup = output<GroupbyOption>();
  /**
   * Serves both filters: the simple one emits the chosen option, the advanced one a domain.
   */
  readonly ChangeListFilter = output<Filter>();
  readonly ChangeListOrder = output<Order>();
  readonly ChangeListSpecialization = output<Specialization[]>();
  readonly ChangeFavorites = output<boolean>();

  // Each choice shows at once, whatever the screen does with it; what the screen hands in later replaces it.
  private readonly group = linkedSignal(() => this.groupbyValue());
  /**
   * `Filter` covers options and domains alike, so the casts here and below say which of the two
   * each input holds.
   */
  private readonly simpleFilter = linkedSignal(() => this.filterbyValue() as FilterbyOption | undefined);
  private readonly advancedFilter = linkedSignal(() => this.advancedFilterbyValue() as Domain | undefined);
  private readonly order = linkedSignal(() => this.orderbyValue());
  private readonly specializations = linkedSignal(() => this.specializationValue());
  private readonly onlyFavorites = linkedSignal(() => this.filterFavorites());

  /** Where none can be read, the list does without this choice. */
  private readonly specializationList = new Loadable<Specialization[]>();

  /**
   * The order here is the order on screen. A choice that doesn't apply gives undefined and is
   * filtered out, and the row is built anew whenever a signal read by one of the methods changes.
   */
  protected readonly choices = computed(() =>
    [
      ...this.ownChoices(),
      this.groupChoice(),
      this.filterChoice(),
      this.advancedFilterChoice(),
      this.specializationChoice(),
      this.favoritesChoice(),
      this.orderChoice(),
    ].filter((choice) => !!choice),
  );

  constructor() {
    // Only a failed read is repeated. A list that has arrived stays as it is through further
    // sign-ins.
    onSignIn(() => {
      if (this.specializationList.state() === 'failed') void this.specializationList.renew();
    });
  }

  ngOnInit(): void {
    // Not in the constructor, where the inputs aren't set yet. The input is looked at once, so
    // switching it on later reads nothing.
    if (this.specializationShow()) void this.specializationList.load(() => this.getIDS());
  }

  private groupChoice(): BarChoice | undefined {
    const current = this.group();
    // `-` is the parameter of the option for no grouping, so it gets the same icon as no choice at
    // all.
    const isGrouped = !!current?.parameter && current.parameter !== '-';
    return this.groupbyList()?.length
      ? {
          icon: isGrouped ? 'file-tray-full-outline' : 'file-tray-outline',
          caption: 'COMUN_GROUPSBY',
          names: current && [current.name],
          choose: () => this.onClick_Group(),
        }
      : undefined;
  }

  private filterChoice(): BarChoice | undefined {
    const current = this.simpleFilter();
    return this.filterbyList()?.length
      ? {
          icon: 'funnel-outline',
          caption: 'COMUN_FILTERBY',
          names: current && [current.name],
          choose: () => this.onClick_Filter(),
        }
      : undefined;
  }

  private advancedFilterChoice(): BarChoice | undefined {
    // Each text comes in a list of its own: `[['Ecuador'], ['Guayas']]` becomes `['Ecuador',
    // 'Guayas']`. They are shown only with a domain that has terms, so clearing the filter empties
    // the button too.
    const texts = this.advancedFilterModalStatus().filters.map(([text]) => text);
    return this.advancedFilterModalList()?.length
      ? {
          icon: 'funnel-outline',
          caption: 'COMUN_FILTERBY',
          names: this.advancedFilter()?.length ? texts : [],
          choose: () => this.onClick_AdvancedFilter(),
        }
      : undefined;
  }

  private specializationChoice(): BarChoice | undefined {
    // The button appears once the list has arrived with at least one entry;
    // `onClick_Specialization` relies on that.
    return this.specializationList.value()?.length
      ? {
          icon: 'funnel-outline',
          caption: 'SOCIAL_SPECIALIZATIONS',
          names: this.specializations()?.map(({ name }) => name),
          choose: () => this.onClick_Specialization(),
        }
      : undefined;
  }

  private favoritesChoice(): BarChoice | undefined {
    // As `isOn` is given even when false, the bar treats this button as a switch and not as one
    // that opens a dialog.
    const isOn = this.onlyFavorites();
    return this.showfilterFavorites()
      ? {
          icon: isOn ? 'heart' : 'heart-outline',
          caption: 'COMUN_MYFAVORITES',
          isOn,
          choose: () => this.onClick_Favorites(),
        }
      : undefined;
  }

  private orderChoice(): BarChoice | undefined {
    const isMultiple = this.orderMultiple();
    return this.orderbyList()?.length
      ? {
          icon: 'swap-vertical-outline',
          caption: 'COMUN_ORDER',
          names: this.orders().map(({ name }) => name),
          choose: () => (isMultiple ? this.onClick_OrderMulti() : this.onClick_Order()),
        }
      : undefined;
  }

  private async onClick_Group(): Promise<void> {
    const option = await this.picker.pick('COMUN_GROUPSBY', this.groupbyList() ?? [], this.group());
    if (!option) return;
    // The signal changes the button right away, while the event leaves it to the screen to load
    // the list anew.
    this.group.set(option);
    this.ChangeListGroup.emit(option);
  }

  private async onClick_Filter(): Promise<void> {
    const option = await this.picker.pick('COMUN_FILTERBY', this.filterbyList() ?? [], this.simpleFilter());
    if (!option) return;
    this.simpleFilter.set(option);
    this.ChangeListFilter.emit(option as Filter);
  }

  private async onClick_AdvancedFilter(): Promise<void> {
    // Loaded on the first tap, so that the sheet and its range control don't weigh on each screen
    // with a toolbar. The import of its types above leaves nothing behind at run time.
    const load = () => import('./filter-page/advanced-filter.page').then((m) => m.AdvancedFilterPage);
    const result = await this.sheets.open<AdvancedFilterResult>(load, {
      listFilters: this.advancedFilterModalList(),
      current: this.advancedFilter(),
      currentConfig: this.advancedFilterModalStatus(),
      suffix: this.advancedFilterSuffix(),
      price_suffix: this.advancedPriceSuffix(),
    });
    // A cleared filter passes this check, since it comes as an object with an empty domain. Only a
    // sheet closed without a result stops here.
    if (!result) return;
    this.advancedFilter.set(result.current);
    // Setting a model also emits its change, so a screen that binds the status has the new words
    // before it hears of the new domain.
    this.advancedFilterModalStatus.set(result.currentConfig);
    this.ChangeListFilter.emit(result.current as Filter);
  }

  private async onClick_Specialization(): Promise<void> {
    const chosen = await this.select.open<Specialization>({
      title: this.translate('SOCIAL_SPECIALIZATIONS'),
      items: this.specializationList.value()!,
      chosen: this.specializations(),
      multiple: true,
      clearable: true,
      searchDelay: 1000,
    });
    // Confirming the same selection doesn't make the screen load again. Nothing chosen before and
    // an empty answer count as the same too.
    if (!chosen || isSameSet(chosen, this.specializations() ?? [])) return;
    this.specializations.set(chosen);
    this.ChangeListSpecialization.emit(chosen);
  }

  private onClick_Favorites(): void {
    this.onlyFavorites.update((isOn) => !isOn);
    // Reads the signal after the flip, so the screen gets the new state: from false, the first tap
    // emits true.
    this.ChangeFavorites.emit(this.onlyFavorites());
  }

  private async onClick_Order(): Promise<void> {
    // The picker takes a single present option, so it gets the first order, or undefined when
    // there is none.
    const option = await this.picker.pick('COMUN_ORDER', this.orderbyList() ?? [], this.orders()[0]);
    if (option) this.changeOrder(option as Order);
  }

  private async onClick_OrderMulti(): Promise<void> {
    // Without an order this passes undefined on and not an empty list, which `orders` alone would
    // give.
    const current = this.order() && this.orders();
    const options = await this.picker.pickSeveral('COMUN_ORDER', this.orderbyList() ?? [], current);
    if (options) this.changeOrder(options as Order);
  }

  /**
   * Both ways to pick end here, with one option or with a list, whichever form `Order` has on this
   * screen.
   */
  private changeOrder(order: Order): void {
    this.order.set(order);
    this.ChangeListOrder.emit(order);
  }

  private orders(): OrderbyOption[] {
    // Brings the three forms of an order into one list: undefined gives `[]`, a single option A
    // gives `[A]`, and a list `[A, B]` stays `[A, B]`, because `flat` takes off the outer layer
    // only.
    return [this.order() ?? []].flat();
  }

  /** The list itself is asked for first. */
  private async getIDS(): Promise<Specialization[]> {
    await idle();
    // Only the name is requested, as Odoo returns the id with each record anyway.
    return (await this.odoo.searchRead<Specialization>('gravon.specialization', [], ['name'], 0)).records;
  }
}

/**
 * Compares by id and ignores the order: ids 1, 2 and 2, 1 are the same, while 1 and 1, 2 differ in
 * length. This relies on no id occurring twice within a list; 1, 2 against 1, 1 would pass as
 * equal.
 */
function isSameSet(a: readonly Specialization[], b: readonly Specialization[]): boolean {
  const ids = new Set(a.map(({ id }) => id));
  return a.length === b.length && b.every(({ id }) => ids.has(id));
}
