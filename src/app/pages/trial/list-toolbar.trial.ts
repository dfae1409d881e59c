/*
 * Puts two toolbars into one header and logs what they emit. Groups, filters, orders and
 * specializations each live in a signal: an event sets it, and the binding hands the value back to
 * the toolbar. `note` adds each event to the log in the content below. Both toolbars offer the
 * same `orders`, but the first holds a single order and the second a list of them.
 */
import { Component, signal } from '@angular/core';
import type { Domain } from '@core/server/types';
import { DateTool } from '@core/tools/date-tool';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { ListToolbarComponent, type Specialization } from '@ui/lists/list-toolbar/list-toolbar.component';
import type { FilterbyOption, GroupbyOption, OrderbyOption } from '@ui/lists/list-toolbar/options';

/** The toolbars of record lists and of directory lists; what they emit is written below. */
@Component({
  selector: 'app-list-toolbar-trial',
  imports: [IonContent, ListToolbarComponent, PageHeaderComponent],
  template: `
    <app-page-header title="Toolbars">
      <list-toolbar
        below
        showfilterFavorites
        [groupbyList]="groups"
        [groupbyValue]="group()"
        [filterbyList]="filters"
        [filterbyValue]="filter()"
        [orderbyList]="orders"
        [orderbyValue]="order()"
        [datasTotal]="15"
        [pagerTotal]="42"
        (ChangeListGroup)="group.set($event); note($event.parameter)"
        (ChangeListFilter)="filter.set($event); note($event.name)"
        (ChangeListOrder)="order.set($event); note($event.orderby)"
        (ChangeFavorites)="note($event)"
      />
      <app-list-toolbar
        below
        orderMultiple
        specializationShow
        advancedFilterSuffix="generic_group_id"
        advancedPriceSuffix="list_price"
        [advancedFilterModalList]="['country_Generic', 'price_Generic']"
        [advancedFilterbyValue]="domain()"
        [specializationValue]="specializations()"
        [orderbyList]="orders"
        [orderbyValue]="several()"
        [datasTotal]="10"
        [pagerTotal]="128"
        (ChangeListFilter)="domain.set($event); note($event)"
        (ChangeListOrder)="several.set($event); note(sortOf($event))"
        (ChangeListSpecialization)="specializations.set($event); note($event)"
      />
    </app-page-header>
    <ion-content>
      @for (line of notes(); track $index) {
        <output>{{ line }}</output>
        <br />
      }
    </ion-content>
  `,
})
export class ListToolbarTrialPage {
  /**
   * The first entry is the choice without grouping, with `-` in place of a field name; it comes
   * first because `group` starts with it.
   */
  protected readonly groups: GroupbyOption[] = [
    { value: 1, name: 'COMUN_GROUPSBY_NONE', parameter: '-', fields: '-', domain: '' },
    { value: 2, name: 'Cliente', parameter: 'partner_id', fields: ['partner_id'] },
  ];
  /**
   * The domain for today is worked out once, when the page is created, and stays the same while
   * the page is open.
   */
  protected readonly filters: FilterbyOption[] = [
    { value: 1, name: 'COMUN_ALL', domain: [] },
    { value: 2, name: 'Hoy', domain: DateTool.getDomain_Today('date') },
  ];
  /**
   * `value` is an id and not a position, so the gap between 2 and 4 does no harm.
   */
  protected readonly orders: OrderbyOption[] = [
    { value: 1, name: 'Nombre A-Z', orderby: 'name ASC' },
    { value: 2, name: 'Nombre Z-A', orderby: 'name DESC' },
    { value: 4, name: 'Más Fecha', orderby: 'date DESC' },
  ];

  /**
   * This and the next two signals start with the first entry of their lists, so the lists have to
   * be initialised above them.
   */
  protected readonly group = signal(this.groups[0]);
  protected readonly filter = signal(this.filters[0]);
  protected readonly order = signal(this.orders[0]);
  /**
   * `undefined` means that no order has been chosen yet; after the first event it holds an array.
   */
  protected readonly several = signal<OrderbyOption[] | undefined>(undefined);
  /**
   * The second toolbar emits a whole domain as its filter, whereas the first emits one of the
   * entries in `filters`.
   */
  protected readonly domain = signal<Domain>([]);
  protected readonly specializations = signal<Specialization[]>([]);
  protected readonly notes = signal<string[]>([]);

  /**
   * Builds a new array, because a signal compares by identity and would not notice a push into the
   * old one. The same text can occur twice, which is why the template tracks the lines by index.
   */
  protected note(emitted: unknown): void {
    this.notes.update((notes) => [...notes, JSON.stringify(emitted)]);
  }

  /**
   * Joins the chosen orders into one sort text, the first being the strongest: `name ASC` and
   * `date DESC` give `name ASC,date DESC`. An empty choice gives an empty text.
   */
  protected sortOf(orders: OrderbyOption[]): string {
    return orders.map(({ orderby }) => orderby).join(',');
  }
}
