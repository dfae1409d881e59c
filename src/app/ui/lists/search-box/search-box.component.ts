import {
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  input,
  model,
  type OnInit,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { IconComponent } from '@ui/basics/icon/icon.component';

/** A pause this long ends a text: a poor line shouldn't search for each letter. */
const PAUSE_MS = 1000;

/** The search field of a screen: reports its text once the user has stopped typing, and at once when told to. */
@Component({
  selector: 'app-search-box',
  imports: [IconComponent, TranslatePipe],
  template: `
    <form (submit)="submit($event)">
      <label class="search">
        @if (glyph()) {
          <app-icon name="search-outline" />
        }
        <input
          #field
          type="text"
          enterkeyhint="search"
          autocapitalize="off"
          autocomplete="off"
          [placeholder]="placeholder() || ('COMUN_SEARCH' | translate)"
          [attr.aria-label]="'COMUN_SEARCH' | translate"
          [value]="text()"
          (input)="typed(field.value)"
          (pointerdown)="field.inputMode = 'text'"
          (blur)="field.inputMode = 'text'"
        />
        @if (busy() || isPaused()) {
          <i class="spinner"></i>
        }
        @if (text()) {
          <button
            type="button"
            class="icon-button"
            [attr.aria-label]="'COMUN_CLEAN' | translate"
            (click)="clear($event)"
          >
            <app-icon name="close-circle" />
          </button>
        }
      </label>
    </form>
  `,
  styles: `
    .spinner {
      width: 20px;
      height: 20px;
    }
    .icon-button {
      margin-inline-end: calc(-1 * var(--vq-space-2));
    }
  `,
})
export class SearchBoxComponent implements OnInit {
  readonly text = model('');
  readonly placeholder = input('');
  readonly glyph = input(true);
  /** Whether a search runs. */
  readonly busy = input(false);
  readonly find = output<string>();
  /** After the search of the empty text. */
  readonly cleared = output();

  /** From the first letter on, people see that their search is on its way. */
  protected readonly isPaused = signal(false);
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');
  private reported = '';
  private pause?: ReturnType<typeof setTimeout>;

  constructor() {
    inject(DestroyRef).onDestroy(() => clearTimeout(this.pause));
  }

  ngOnInit(): void {
    this.reported = this.text();
  }

  /** What the field holds is chosen, so that typing replaces it; not so for who is typing there already. */
  focus(): void {
    const field = this.field().nativeElement;
    if (field === document.activeElement) return;
    field.focus();
    field.select();
  }

  /** Lets the same text be reported once more. */
  forget(): void {
    this.reported = '';
  }

  protected typed(text: string): void {
    this.text.set(text);
    clearTimeout(this.pause);
    this.isPaused.set(!!text && text !== this.reported);
    this.pause = setTimeout(() => this.report(), PAUSE_MS);
  }

  /** A form, unlike the key, tells the end of a text from the choice of a Chinese word. */
  protected submit(event: Event): void {
    event.preventDefault();
    this.report();
    // The phone's keyboard makes way for what is found; the focus stays, for who has another one.
    this.field().nativeElement.inputMode = 'none';
  }

  protected clear({ detail: taps }: UIEvent): void {
    this.text.set('');
    this.report();
    // The button goes away. On a phone the keyboard would come.
    if (!taps) this.field().nativeElement.focus();
    this.cleared.emit();
  }

  private report(): void {
    clearTimeout(this.pause);
    this.isPaused.set(false);
    if (this.text() === this.reported) return;
    this.reported = this.text();
    this.find.emit(this.text());
  }
}
