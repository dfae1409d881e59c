import { afterNextRender, Component, computed, ElementRef, inject, Injector, input } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { InfoBoxComponent } from '@ui/basics/info-box/info-box.component';
import type { RecordEditPage } from './record-edit.page';

/** The frame of a form: header with the save button, and the fields that stand inside it. */
@Component({
  selector: 'record-edit',
  imports: [IconComponent, InfoBoxComponent, IonContent, PageHeaderComponent, TranslatePipe],
  template: `
    @let edit = this.edit();
    <app-page-header [title]="(edit.id() ? editTitle() : addTitle()) | translate">
      <button
        type="button"
        class="icon-button act"
        [attr.aria-label]="'COMUN_SAVE' | translate"
        [disabled]="!edit.data() || edit.isSaving()"
        (click)="save()"
      >
        <app-icon name="checkmark-circle-outline" />
      </button>
    </app-page-header>
    <ion-content>
      @if (edit.data()) {
        <div class="form">
          @if (edit.hasFailed()) {
            <p class="incomplete">
              {{ 'COMUN_LOADING_DATA_ERROR' | translate }}
              <button type="button" class="button outline small" (click)="edit.open(edit.id())">
                {{ 'COMUN_RETRY' | translate }}
              </button>
            </p>
          }
          <ng-content />
        </div>
      } @else if (edit.hasFailed()) {
        <app-info-box
          class="centre"
          iconName="cloud-offline-outline"
          [msgText]="'COMUN_LOADING_DATA_ERROR' | translate"
          [btnText]="'COMUN_RETRY' | translate"
          [hideBtn]="false"
          (btnClicked)="edit.open(edit.id())"
        />
      }
    </ion-content>
  `,
  styles: `
    :host {
      display: contents;
    }
    .incomplete {
      display: flex;
      align-items: center;
      gap: var(--vq-space-4);
      margin: 0;
    }
    .button {
      flex: none;
    }
  `,
  styleUrl: '../../../../theme/erp/page-edit.css',
})
export class RecordEditComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  readonly page = input.required<RecordEditPage>();
  /** Translation keys. */
  readonly editTitle = input.required<string>();
  readonly addTitle = input.required<string>();

  readonly edit = computed(() => this.page().edit);
  readonly table = computed(() => this.page().settings);

  /** A refusal shows the first field that asks for something: it may stand far above. */
  protected async save(): Promise<void> {
    const saving = this.page().onClickSave();
    afterNextRender(() => this.host.querySelector('.invalid-field')?.scrollIntoView({ block: 'center' }), {
      injector: this.injector,
    });
    await saving;
  }
}
