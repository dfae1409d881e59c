/*
 * Binds date fields to three signals and one form control, and prints three of the held values
 * below them. `start` feeds three fields, one with its own format and one disabled, so an edit of
 * it shows in all of them at once.
 */
import { Component, signal } from '@angular/core';
import { FormControl, FormsModule, ReactiveFormsModule } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { DateFieldComponent } from '@ui/forms/date-field/date-field.component';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';

/** The date field in all its states; the held values stand below. */
@Component({
  selector: 'app-date-field-trial',
  imports: [DateFieldComponent, FormsModule, IonContent, PageHeaderComponent, ReactiveFormsModule],
  template: `
    <app-page-header title="Date" />
    <ion-content>
      <div class="form">
        <div class="pair">
          <app-date-field class="start" label="Fecha de inicio" required [(ngModel)]="start" />
          <app-date-field class="end" label="Fecha final" [(ngModel)]="end" />
        </div>
        <app-date-field class="meeting" label="Reunión" withTime [formControl]="meeting" />
        <app-date-field label="Guiones" format="DD-MM-YYYY" [(ngModel)]="start" />
        <app-date-field label="Obligatorio" invalid [(ngModel)]="missing" />
        <app-date-field label="Desactivado" disabled [(ngModel)]="start" />
        <output>{{ start() }} · {{ end() }} · {{ meeting.value }}</output>
      </div>
    </ion-content>
  `,
  styleUrl: '../../../theme/erp/page-edit.css',
})
export class DateFieldTrialPage {
  /**
   * The text runs from year to day, also for the field whose `format` is `DD-MM-YYYY`; the type
   * uses `false` for no date.
   */
  protected readonly start = signal<string | false>('2026-11-02');
  protected readonly end = signal<string | false>('2027-02-28');
  /**
   * Starts without a date, so the field marked `invalid` is seen empty.
   */
  protected readonly missing = signal<string | false>(false);
  /**
   * Carries a time for the `withTime` field. `meeting.value` is a plain property, not a signal, so
   * reading it in the template registers no dependency.
   */
  protected readonly meeting = new FormControl<string | false>('2026-11-02 09:30:00');
}
