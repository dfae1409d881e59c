/*
 * Lays out whatever report page it is given: the title, the fields and the buttons all come from
 * that page, and the component keeps no state of its own. The fields are drawn only while the form
 * has values; without them just the header and the footer show.
 */
import { Component, input } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { FormComponent } from '@ui/forms/form/form.component';
import { ViewToolbarComponent } from '@ui/records/record-view/view-toolbar.component';
import type { ReportFormPage } from './report-form.page';

/** The frame of a report's form: its title, its fields, and the button that downloads it. */
@Component({
  selector: 'report-form',
  imports: [FormComponent, IonContent, IonFooter, PageHeaderComponent, TranslatePipe, ViewToolbarComponent],
  template: `
    <app-page-header [title]="page().table.title | translate" />
    <ion-content>
      @if (page().form.values()) {
        <app-form [state]="page().form" />
      }
    </ion-content>
    <ion-footer><app-view-toolbar [buttons]="page().foot_buttons()" /></ion-footer>
  `,
  styles: ':host { display: contents; }',
})
export class ReportFormComponent {
  /**
   * The members read through it must stay public on the page. Reading `form` may be what first
   * creates the form state.
   */
  readonly page = input.required<ReportFormPage>();
}
