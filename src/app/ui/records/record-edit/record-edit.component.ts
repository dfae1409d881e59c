import { Component, computed, forwardRef, input } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import { TranslatePipe } from '@core/i18n/translate';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { ReadFailureComponent } from '@ui/basics/info-box/read-failure.component';
import { EditFieldsComponent } from '@ui/forms/form/edit-fields.component';
import type { FormState } from '@ui/forms/form/form-state';
import { FormComponent } from '@ui/forms/form/form.component';
import { NearestForm } from '@ui/forms/form/nearest-form';
import type { RecordEditPage } from './record-edit.page';

/**
 * The frame of a record's form: header with the save button, and what stands inside it, or else all fields. What
 * carries the attribute `before` stands above the form, also while that waits; `after` under it, as wide as the screen:
 * the lines, which rest while they are saved; `foot` under all that scrolls.
 */
@Component({
  selector: 'record-edit',
  imports: [
    EditFieldsComponent,
    FormComponent,
    IconComponent,
    IonContent,
    PageHeaderComponent,
    ReadFailureComponent,
    TranslatePipe,
  ],
  template: `
    @let edit = page().edit;
    <app-page-header [title]="(edit.id() ? editTitle() : addTitle() || editTitle()) | translate">
      <button
        type="button"
        class="icon-button act"
        [attr.aria-label]="'COMUN_SAVE' | translate"
        [disabled]="!edit.canSave()"
        (click)="page().onClickSave()"
      >
        <app-icon name="checkmark-circle-outline" />
      </button>
    </app-page-header>
    <ion-content>
      <div class="before"><ng-content select="[before]" /></div>
      @if (edit.form.values()) {
        <app-form [state]="edit.form" [failed]="edit.failed()" (retry)="edit.load()">
          <ng-content><edit-fields /></ng-content>
        </app-form>
        <div [inert]="edit.isSaving()"><ng-content select="[after]" /></div>
      } @else if (edit.failed(); as failed) {
        <app-read-failure class="centre" [failure]="failed.failure" (retry)="edit.load()" />
      } @else if (edit.isAwaited()) {
        <div class="next-page"><span class="spinner"></span></div>
      }
    </ion-content>
    <ng-content select="[foot]" />
  `,
  styles: `
    :host {
      display: contents;
    }
    .before:not(:empty) {
      padding: var(--vq-space-4) var(--vq-space-4) 0;
    }
  `,
  providers: [{ provide: NearestForm, useExisting: forwardRef(() => RecordEditComponent) }],
})
export class RecordEditComponent<T> implements NearestForm {
  readonly page = input.required<RecordEditPage<T>>();
  /** Translation keys. */
  readonly editTitle = input.required<TextKey>();
  readonly addTitle = input<TextKey>();

  readonly form = computed(() => this.page().edit.form as unknown as FormState);
}
