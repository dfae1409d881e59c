import { Component, inject, input, model, output } from '@angular/core';
import { DestroyRef } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { IconComponent } from '@ui/icon/icon.component';

/** A pause this long ends a text: a poor line shouldn't search for each letter. */
const PAUSE_MS = 1000;

/** The search field above a list: reports its text once the user has stopped typing, and at once when told to. */
@Component({
  selector: 'app-search-box',
  imports: [IconComponent, TranslatePipe],
  template: `
    <label class="search">
      <app-icon name="search-outline" />
      <input
        #field
        type="text"
        enterkeyhint="search"
        autocapitalize="off"
        [placeholder]="placeholder() || ('COMUN_SEARCH' | translate)"
        [attr.aria-label]="'COMUN_SEARCH' | translate"
        [value]="text()"
        (input)="typed(field.value)"
        (keydown.enter)="report(); field.blur()"
      />
      @if (text()) {
        <button type="button" class="icon-button" [attr.aria-label]="'COMUN_CLEAN' | translate" (click)="clear()">
          <app-icon name="close-circle" />
        </button>
      }
    </label>
  `,
})
export class SearchBoxComponent {
  readonly text = model('');
  readonly placeholder = input('');
  readonly search = output<string>();

  private reported = '';
  private pause?: ReturnType<typeof setTimeout>;

  constructor() {
    inject(DestroyRef).onDestroy(() => clearTimeout(this.pause));
  }

  protected typed(text: string): void {
    this.text.set(text);
    clearTimeout(this.pause);
    this.pause = setTimeout(() => this.report(), PAUSE_MS);
  }

  protected clear(): void {
    this.text.set('');
    this.report();
  }

  protected report(): void {
    clearTimeout(this.pause);
    if (this.text() === this.reported) return;
    this.reported = this.text();
    this.search.emit(this.text());
  }
}
