/*
 * Lets the user describe something they need, with place, closing date and specializations, and
 * sends it as a new network order. The page uses the shared editing base but brings its own
 * layout, so it places the header, the form and the foot buttons itself. Create calls the
 * inherited save, which reaches `table.save`; there `request()` turns the form's values into what
 * the service expects.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import type { Pair, Text } from '@core/server/types';
import { NetworkOrdersDataService } from '@data/requests/network-orders-data.service';
import type { NewNetworkOrder } from '@data/requests/network-orders.models';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { countryFields } from '@ui/forms/form/country-fields';
import { FormComponent } from '@ui/forms/form/form.component';
import { specializationsField } from '@ui/forms/form/specializations-field';
import type { EditTable } from '@ui/records/record-edit/edit-table';
import { RecordEditPage } from '@ui/records/record-edit/record-edit.page';
import { type FootButton, ViewToolbarComponent } from '@ui/records/record-view/view-toolbar.component';

/**
 * The names of these fields are also the keys of the form below. They differ from those of
 * `NewNetworkOrder`, and `request()` translates between the two.
 */
interface RequestForm {
  entity_country: Pair;
  entity_state: Pair;
  entity_city: string;
  conclusion_date: Text;
  entity_specializations: number[];
  entity_description: string;
}

/** Asks the network for a product or a service. */
@Component({
  selector: 'app-network-order-add',
  imports: [FormComponent, IonContent, IonFooter, PageHeaderComponent, TranslatePipe, ViewToolbarComponent],
  template: `
    <app-page-header [title]="'REQUESTS_TITLE' | translate" />
    <ion-content>
      <hgroup>
        <h2>{{ 'REQUEST_MSG_WHATNEED' | translate }}</h2>
        <p>{{ 'REQUEST_MSG_WHATNEED2' | translate }}</p>
      </hgroup>
      <app-form [state]="form" [inert]="edit.isSaving()" />
    </ion-content>
    <ion-footer><app-view-toolbar [buttons]="foot_buttons" /></ion-footer>
  `,
  styles: `
    hgroup {
      padding: var(--vq-space-4) var(--vq-space-4) 0;
      color: var(--vq-ink-soft);
      text-align: center;
    }
    h2 {
      color: var(--ion-toolbar-color);
      font: var(--vq-head);
    }
  `,
})
export class NetworkOrderAddPage extends RecordEditPage<RequestForm> {
  private readonly requests = inject(NetworkOrdersDataService);

  protected override readonly table: EditTable<RequestForm> = {
    model: '',
    // Nothing is fetched beforehand: a new request starts with an empty form.
    defaults: () => ({}),
    form: {
      ...countryFields<RequestForm>(this.odoo, 'entity_country', 'entity_state'),
      entity_city: { kind: 'text', label: 'PROFILE_VIEW_LABEL_ADDRESS_PH4', autocomplete: 'address-level2' },
      conclusion_date: { kind: 'day', label: 'REQUEST_DATE_CONCLUSION', format: 'DD-MM-YYYY' },
      entity_specializations: specializationsField(this.odoo, {
        required: true,
        // Locked as long as there is nothing to choose from, be it that the choices are missing or
        // that their list is empty. `form` is read inside the function, so it need not be ready
        // while `table` is being set up.
        locked: () => !this.form.choices.of('entity_specializations')?.length,
      }),
      entity_description: { kind: 'area', label: 'SOCIAL_COMUN_DESCRIPTION', rows: 6, required: true },
    },
    // Collects the values at the moment of saving, so they are the ones last entered.
    save: () => this.requests.create(this.request()),
    savingText: 'COMUN_LOADING',
    done: 'REQUEST_DIALOG_OK',
  };

  /**
   * The first button goes back without saving. The second starts the save and drops its promise
   * with `void`, since a handler returns nothing.
   */
  protected readonly foot_buttons: FootButton[] = [
    { label: 'COMUN_BTN_CANCEL', handler: () => this.navigator.onClick_BeforePage() },
    { label: 'MESSENGE_CHANNEL_NEW_CREATE', handler: () => void this.onClickSave() },
  ];

  /**
   * Fills the gaps an unfinished form can leave: missing texts become empty ones and missing
   * specializations an empty list, while a country or state not chosen stays undefined. Choices
   * come as pairs of which only the id is sent, so a country `[34, 'name']` becomes 34 and
   * specializations `[[4, 'a'], [9, 'b']]` become `[4, 9]`. The closing date is passed on
   * unchanged as `expiry`.
   */
  private request(): NewNetworkOrder {
    const values = this.form.values() ?? {};
    return {
      description: values.entity_description ?? '',
      city: values.entity_city ?? '',
      specializations: values.entity_specializations?.map(([id]) => id) ?? [],
      country: values.entity_country ? values.entity_country[0] : undefined,
      state: values.entity_state ? values.entity_state[0] : undefined,
      expiry: values.conclusion_date,
    };
  }
}
