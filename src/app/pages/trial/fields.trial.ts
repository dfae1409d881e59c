/*
 * Builds one form out of many kinds of field and prints its values as JSON when Send is pressed.
 * The descriptions given to `injectForm` fix the fields, and some depend on others: `switch`
 * decides whether `text` is shown, `checkbox` whether `email` is locked. `own` gets its control
 * from the template and writes through `form.change`. `send` reads the values only after the check
 * has passed.
 */
import { Component, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { EditFieldComponent } from '@ui/forms/form/edit-field.component';
import { EditFieldsComponent } from '@ui/forms/form/edit-fields.component';
import type { FormValues } from '@ui/forms/form/form-fields';
import { injectForm } from '@ui/forms/form/form-state';
import { FormComponent } from '@ui/forms/form/form.component';
import { ViewToolbarComponent } from '@ui/records/record-view/view-toolbar.component';

/**
 * Pairs of value and label, used by both `radio` and `selection`. `as const` keeps them as fixed
 * pairs instead of widening them to arrays of strings.
 */
const options = [
  ['posted', 'Posted entries'],
  ['all', 'All entries'],
] as const;

/** Every kind of field, in a form that is no record's. */
@Component({
  selector: 'app-fields-trial',
  imports: [
    EditFieldComponent,
    EditFieldsComponent,
    FormComponent,
    IonContent,
    IonFooter,
    PageHeaderComponent,
    ViewToolbarComponent,
  ],
  template: `
    <app-page-header title="Fields" />
    <ion-content>
      <app-form [state]="form">
        <edit-fields />
        <edit-field name="own">
          <button type="button" class="button quiet" (click)="form.change('own', 'tapped')">Own control</button>
        </edit-field>
        <output>{{ sent() }}</output>
      </app-form>
    </ion-content>
    <ion-footer><app-view-toolbar [buttons]="buttons" /></ion-footer>
  `,
  styles: 'output { overflow-wrap: anywhere; }',
})
export class FieldsTrialPage {
  /**
   * The second object gives the starting values, keyed like the descriptions; fields missing there
   * get none from here. `number` is required and starts at 0, `time` starts from a full date and
   * time, and `several` starts from a relation command that sets the linked ids to just 157.
   */
  protected readonly form = injectForm<FormValues>(
    {
      radio: { kind: 'radio', label: 'Radio', options },
      day: { kind: 'day', label: 'Day', half: true },
      time: { kind: 'time', label: 'Time', half: true },
      number: { kind: 'number', label: 'Number', required: true, note: 'A standing note' },
      switch: { kind: 'switch', label: 'Switch' },
      text: { kind: 'text', label: 'Text', required: true, shown: (values) => values['switch'] },
      checkbox: { kind: 'checkbox', label: 'Checkbox' },
      email: { kind: 'email', label: 'Locked', locked: (values) => values['checkbox'] },
      selection: { kind: 'selection', label: 'Selection', options, clearable: true },
      several: { kind: 'several', label: 'Several', model: 'res.country' },
      html: { kind: 'html', label: 'HTML' },
      picture: { kind: 'picture', label: 'Picture', round: true },
      own: { kind: 'own' },
    },
    { radio: 'posted', day: '2026-11-01', time: '2026-11-01 15:00:00', number: 0, several: [[6, false, [157]]] },
  );
  /**
   * Stays empty until a check has passed.
   */
  protected readonly sent = signal('');
  protected readonly buttons = [{ label: 'Send', ask: false, handler: () => void this.send() }];

  /**
   * A failed check empties the output, so JSON from an earlier send does not linger. Keys whose
   * value is `undefined` drop out of the JSON text.
   */
  private async send(): Promise<void> {
    this.sent.set((await this.form.check()) ? JSON.stringify(this.form.allValues()) : '');
  }
}
