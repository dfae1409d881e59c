/*
 * Gives the server model 'res.partner' a list, a view and a form. Each class holds little more
 * than a table and hands itself to its shared component as the page; the loading and moving about
 * come from the base classes. The tables' addresses tie the three together: the list leads to the
 * view and to the empty form, the view to the form of its record, so they must match the paths in
 * the trial routes.
 */
import { Component } from '@angular/core';
import type { Pair } from '@core/server/types';
import { countryFields } from '@ui/forms/form/country-fields';
import { FieldRowComponent } from '@ui/records/field-row/field-row.component';
import type { EditTable } from '@ui/records/record-edit/edit-table';
import { RecordEditComponent } from '@ui/records/record-edit/record-edit.component';
import { RecordEditPage } from '@ui/records/record-edit/record-edit.page';
import type { ListTable } from '@ui/records/record-list/list-table';
import { RecordCardDirective } from '@ui/records/record-list/record-card.directive';
import { RecordListComponent } from '@ui/records/record-list/record-list.component';
import { RecordListPage } from '@ui/records/record-list/record-list.page';
import { RecordTabDirective } from '@ui/records/record-view/record-tab.directive';
import { RecordViewComponent } from '@ui/records/record-view/record-view.component';
import { RecordViewPage } from '@ui/records/record-view/record-view.page';
import type { ViewTable } from '@ui/records/record-view/view-table';

/** Any model of the server gets its list, view and form from a table each. This one is the partners'. */
interface Partner {
  id: number;
  name: string;
  /**
   * The server sends false, not null or an empty text, for a text field without a value.
   */
  email: string | false;
  /**
   * An id with its name, or false when none is set.
   */
  country_id: Pair;
  state_id: Pair;
}

/**
 * The card's button calls openRecord, which is inherited from RecordListPage.
 */
@Component({
  selector: 'app-partner-list',
  imports: [RecordCardDirective, RecordListComponent],
  template: `
    <record-list heading="Partners" [page]="this">
      <ng-template [recordCard]="table" let-partner>
        <button type="button" class="quor-card" (click)="openRecord(partner.id)">{{ partner.name }}</button>
      </ng-template>
    </record-list>
  `,
  styleUrl: '../../../theme/erp/page-list.css',
})
export class PartnerListTrialPage extends RecordListPage<Partner> {
  /**
   * A field of a subclass gets its value after the base constructor has run, so the base class
   * cannot read the table in its own constructor.
   */
  protected override readonly table: ListTable<Partner> = {
    model: 'res.partner',
    fields: ['name'],
    orders: [[1, 'Name', 'name ASC']],
    // A function, so the list is built when it is asked for. Its one filter carries a search
    // domain that keeps the records whose 'customer' is true.
    filters: () => [[2, 'Customers', [['customer', '=', true]]]],
    groups: [[2, 'Country', 'country_id']],
    viewAddress: '/trial/partner/',
    addAddress: '/trial/partner-add',
  };
}

@Component({
  selector: 'app-partner-view',
  imports: [FieldRowComponent, RecordTabDirective, RecordViewComponent],
  template: `
    <record-view heading="Partner" [page]="this">
      <ng-template [recordTab]="table" let-partner>
        <app-field-row label="E-mail" type="mail" [value]="partner.email" />
      </ng-template>
    </record-view>
  `,
})
export class PartnerViewTrialPage extends RecordViewPage<Partner> {
  /**
   * The tab's template shows partner.email, so 'email' must stay among the fields. Partner also
   * declares country_id and state_id, which are not asked for here: the type alone does not mean
   * that a value was loaded.
   */
  protected override readonly table: ViewTable<Partner> = {
    model: 'res.partner',
    fields: ['name', 'email'],
    editAddress: '/trial/partner-edit/',
  };
}

/**
 * Both 'partner-add' and 'partner-edit/:id' load this class; only the second brings an id.
 */
@Component({
  selector: 'app-partner-edit',
  imports: [RecordEditComponent],
  template: `<record-edit editTitle="Edit partner" addTitle="New partner" [page]="this" />`,
})
export class PartnerEditTrialPage extends RecordEditPage<Partner> {
  /**
   * The initializer uses this.odoo, which works because the fields of the base class are set
   * before those of the subclass. The country fields are spread in last, so a key they shared with
   * the entries above would replace the earlier one.
   */
  protected override readonly table: EditTable<Partner> = {
    model: 'res.partner',
    // A new partner starts with nothing filled in. Each call makes a new object, so two forms
    // never share one.
    defaults: () => ({}),
    form: {
      name: { kind: 'text', label: 'Name', required: true },
      email: { kind: 'email', label: 'E-mail' },
      ...countryFields<Partner>(this.odoo, 'country_id', 'state_id'),
    },
  };
}
