/*
 * Builds a bar of choices for grouping, date, country, category and order. The lists of options
 * come in as inputs, while countries and categories are read from the server once, when the
 * component is made. A tap on a choice opens a picker or a sheet, and what the user takes there
 * goes out through the matching output. Nothing chosen is stored here: the bar changes when the
 * parent hands the new value back in.
 */
import { Component, computed, inject, input, output, type OutputEmitterRef, signal } from '@angular/core';
import { injectTranslate } from '@core/i18n/inject-translate';
import { OdooProvider } from '@core/server/odoo.provider';
import type { IdNamePair } from '@core/server/types';
import { SelectSheet } from '@ui/forms/select/select-sheet';
import { type BarChoice, ChoiceBarComponent } from '@ui/lists/list-toolbar/choice-bar.component';
import { OptionPicker } from '@ui/lists/list-toolbar/option-picker';
import type { FilterbyOption, GroupbyOption, ListOption, OrderbyOption } from '@ui/lists/list-toolbar/options';

type Look = Pick<BarChoice, 'icon' | 'caption'>;

/** The choices above the events. It shows those that it is given, and reports only the user's own. */
@Component({
  selector: 'event-list-toolbar',
  imports: [ChoiceBarComponent],
  template: `<app-choice-bar
    [startInfo]="startInfo()"
    [datasTotal]="datasTotal()"
    [pagerTotal]="pagerTotal()"
    [choices]="choices()"
  />`,
  styles: ':host { display: block; }',
})
export class EventListToolbarComponent {
  private readonly odoo = inject(OdooProvider);
  private readonly picker = inject(OptionPicker);
  private readonly select = inject(SelectSheet);
  private readonly translate = injectTranslate();

  readonly startInfo = input('');
  readonly datasTotal = input(0);
  readonly pagerTotal = input(0);
  readonly groupbyList = input<readonly GroupbyOption[]>([]);
  readonly groupbyValue = input<GroupbyOption>();
  readonly filterbyDateList = input<readonly FilterbyOption[]>([]);
  readonly filterbyDateValue = input<FilterbyOption>();
  readonly filterbyCountryValue = input<IdNamePair>();
  readonly filterbyCategoryValue = input<IdNamePair>();
  readonly orderbyList = input<readonly OrderbyOption[]>([]);
  readonly orderbyValue = input<OrderbyOption>();

  readonly ChangeListGroup = output<GroupbyOption>();
  readonly ChangeListFilterDate = output<FilterbyOption>();
  readonly ChangeListFilterCountry = output<IdNamePair>();
  readonly ChangeListFilterCategory = output<IdNamePair>();
  readonly ChangeListOrder = output<OrderbyOption>();

  /**
   * Both lists are empty until their names arrive, and `ofRecords` leaves out the button of an
   * empty list. A button therefore appears once its read has succeeded with at least one record.
   */
  private readonly filterbyCountryList = signal<IdNamePair[]>([]);
  private readonly filterbyCategoryList = signal<IdNamePair[]>([]);

  /**
   * The order of the spreads is the order in the bar. Each helper gives an array of one choice or
   * none, so a choice without options leaves no gap.
   */
  protected readonly choices = computed((): BarChoice[] => {
    // A missing grouping, an empty parameter and '-' all count as not grouped; 'country_id' counts
    // as grouped and takes the filled icon.
    const isGrouped = !['', '-'].includes(this.groupbyValue()?.parameter ?? '');
    const group: Look = { icon: isGrouped ? 'file-tray-full-outline' : 'file-tray-outline', caption: 'COMUN_GROUPSBY' };
    const date: Look = { icon: 'calendar-outline', caption: 'COMUN_DATE' };
    const country: Look = { icon: 'globe-outline', caption: 'COMUN_COUNTRY' };
    const category: Look = { icon: 'albums-outline', caption: 'EVENT_CATEGORY' };
    const order: Look = { icon: 'swap-vertical-outline', caption: 'COMUN_ORDER' };
    return [
      ...this.ofOptions(group, this.groupbyList(), this.groupbyValue(), this.ChangeListGroup),
      ...this.ofOptions(
        date,
        this.filterbyDateList(),
        this.filterbyDateValue(),
        this.ChangeListFilterDate,
        'COMUN_FILTERBY',
      ),
      ...this.ofRecords(country, this.filterbyCountryList(), this.filterbyCountryValue(), this.ChangeListFilterCountry),
      ...this.ofRecords(
        category,
        this.filterbyCategoryList(),
        this.filterbyCategoryValue(),
        this.ChangeListFilterCategory,
      ),
      ...this.ofOptions(order, this.orderbyList(), this.orderbyValue(), this.ChangeListOrder),
    ];
  });

  constructor() {
    // The two reads run side by side, and one that fails leaves the other alone. `namesOf` catches
    // a rejection, so neither promise needs a handler here. A signal's `set` doesn't depend on
    // `this` and can be passed on as it is.
    void namesOf(this.odoo.callPublic('res.country', 'name_search', [], { limit: 0 })).then(
      this.filterbyCountryList.set,
    );
    void namesOf(this.odoo.call('event.type', 'name_search', [], { limit: 0 })).then(this.filterbyCategoryList.set);
  }

  /**
   * The title of the picker is the caption unless another is given: the date choice shows
   * COMUN_DATE in the bar but opens under COMUN_FILTERBY.
   */
  private ofOptions<T extends ListOption>(
    look: Look,
    options: readonly T[],
    current: T | undefined,
    changed: OutputEmitterRef<T>,
    title = look.caption,
  ): BarChoice[] {
    const choose = async () => {
      const option = await this.picker.pick(title, options, current);
      // A picker left without an option reports nothing, so the parent keeps its value and doesn't
      // load again.
      if (option) changed.emit(option);
    };
    // `names` is undefined while there is no current option.
    return options.length ? [{ ...look, names: current && [current.name], choose }] : [];
  }

  private ofRecords(
    look: Look,
    items: IdNamePair[],
    chosen: IdNamePair | undefined,
    changed: OutputEmitterRef<IdNamePair>,
  ): BarChoice[] {
    const choose = async () => {
      // The texts are translated at the tap, so they follow the language of that moment.
      const texts = { title: this.translate(look.caption), confirmLabel: this.translate('COMUN_CHANGE') };
      const record = await this.select.open({ ...texts, items, chosen, searchDelay: 1000 });
      if (record) changed.emit(record);
    };
    // With [5, 'Italy'] chosen the button names Italy; with nothing chosen it names COMUN_ALL.
    return items.length ? [{ ...look, names: [chosen?.[1] ?? 'COMUN_ALL'], choose }] : [];
  }
}

/** None where they can't be read: their button stays away, without a message. */
async function namesOf(reading: Promise<unknown>): Promise<IdNamePair[]> {
  // A failed read becomes undefined and falls to the empty list with every other reply that isn't
  // an array. The cast doesn't check the entries themselves.
  const names = await reading.catch(() => undefined);
  return Array.isArray(names) ? (names as IdNamePair[]) : [];
}
