import { booleanAttribute, Component, ElementRef, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { isComposing } from '@core/tools/input-method';
import { IconComponent } from '../icon/icon.component';
import { closeSheet } from './sheet.service';

/** The frame of every sheet: title and way out above, buttons below, between them what is chosen. */
@Component({
  selector: 'app-sheet',
  imports: [IconComponent, TranslatePipe],
  template: `
    <form (submit)="submit($event)" (keydown.enter)="leaveLine($event)">
      <header class="sheet-bar">
        <h2>{{ title() }}</h2>
        <button type="button" class="icon-button" [attr.aria-label]="'COMUN_BTN_CANCEL' | translate" (click)="close()">
          <app-icon name="close-circle" />
        </button>
      </header>
      <ng-content />
      <footer class="sheet-foot">
        @if (clearable()) {
          <button type="button" class="button quiet" (click)="clear.emit()">
            @if (withIcons()) {
              <app-icon name="backspace-outline" />
            }
            {{ 'COMUN_CLEAN' | translate }}
          </button>
        }
        @if (cancelLabel(); as label) {
          <button type="button" class="button quiet" (click)="close()">{{ label }}</button>
        }
        <button class="button" [disabled]="confirmDisabled()">
          @if (withIcons()) {
            <app-icon name="checkmark-outline" />
          }
          {{ confirmLabel() || ('COMUN_BTN_OK' | translate) }}
        </button>
      </footer>
    </form>
  `,
  styles: `
    :host,
    form {
      display: flex;
      flex: 1 1 auto;
      flex-direction: column;
      min-height: 0;
    }
    .sheet-foot {
      display: flex;
      flex-wrap: wrap;
      gap: var(--vq-space-2);
    }
    .sheet-foot .button {
      flex: 1;
      min-height: 48px;
    }
  `,
})
export class SheetComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** Texts are already translated. */
  readonly title = input.required<string>();
  /** "COMUN_BTN_OK" when missing. */
  readonly confirmLabel = input<string>();
  readonly confirmDisabled = input(false);
  /** Adds a button that leaves without a change. */
  readonly cancelLabel = input<string>();
  /** Adds a button that empties the choice. */
  readonly clearable = input(false, { transform: booleanAttribute });
  /** Draws signs on the buttons, where there is room. */
  readonly withIcons = input(false, { transform: booleanAttribute });
  /** For a sheet that asks for a single line only. In others Enter puts the keyboard away, and what follows is seen. */
  readonly enterConfirms = input(false, { transform: booleanAttribute });
  readonly confirm = output();
  readonly clear = output();

  protected leaveLine(event: Event): void {
    const { target } = event;
    const isLine = target instanceof HTMLInputElement && !['checkbox', 'radio'].includes(target.type);
    if (!isLine || this.enterConfirms() || isComposing(event as KeyboardEvent)) return;
    event.preventDefault();
    target.blur();
  }

  protected submit(event: Event): void {
    event.preventDefault();
    this.confirm.emit();
  }

  protected close(): void {
    closeSheet(this.host);
  }
}
