/*
 * Offers emoji in pages to scroll sideways and works as a form control, so that it can be bound to
 * the same text as an input. Forms hand it the text through `writeValue`; a tap appends to that
 * copy and reports the whole text back. Scrolling sets the page number that lights the matching
 * dot.
 */
import {
  afterNextRender,
  Component,
  type ElementRef,
  forwardRef,
  inject,
  type Provider,
  signal,
  viewChild,
} from '@angular/core';
import { type ControlValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';
import { EmojiProvider } from './emoji.provider';

/**
 * The constant is evaluated before the class below it exists, so `forwardRef` puts off reading the
 * name until the provider is resolved.
 */
const EMOJI_PICKER_VALUE_ACCESSOR: Provider = {
  provide: NG_VALUE_ACCESSOR,
  useExisting: forwardRef(() => EmojiPickerComponent),
  multi: true,
};

/** Pages of emoji; a tap adds one to the end of the bound text. */
@Component({
  selector: 'app-emoji-picker',
  template: `
    <div #pages class="pages" (scroll)="follow(pages)">
      @for (emojis of emojiArr; track $index) {
        <div class="emoji-page">
          @for (emoji of emojis; track $index) {
            <button type="button" (click)="setValue(emoji)">{{ emoji }}</button>
          }
        </div>
      }
    </div>
    <div class="page-dots" aria-hidden="true">
      @for (emojis of emojiArr; track $index) {
        <button type="button" tabindex="-1" (click)="pages.scrollTo($index * pages.clientWidth, 0)">
          <i [class.on]="$index === page()"></i>
        </button>
      }
    </div>
  `,
  styleUrl: './emoji-picker.component.css',
  providers: [EMOJI_PICKER_VALUE_ACCESSOR],
})
export class EmojiPickerComponent implements ControlValueAccessor {
  protected readonly emojiArr = inject(EmojiProvider).getEmojis();
  protected readonly page = signal(0);
  private readonly pages = viewChild.required<ElementRef<HTMLElement>>('pages');
  private text = '';
  private report?: (text: string) => void;

  constructor() {
    // On the way to it by keyboard lies the text, whose focus puts it away.
    afterNextRender(() => this.pages().nativeElement.querySelector('button')?.focus({ preventScroll: true }));
  }

  /**
   * Forms may write null, which would otherwise turn up as the word 'null' in front of the first
   * emoji.
   */
  writeValue(text: string | null | undefined): void {
    this.text = text ?? '';
  }

  registerOnChange(report: (text: string) => void): void {
    this.report = report;
  }

  registerOnTouched(): void {
    // It has no focus to lose.
  }

  protected setValue(emoji: string): void {
    // The copy must grow along with the report, so that a second tap builds on the first: 'Hi'
    // becomes 'Hi🙂' and then 'Hi🙂🙂'.
    this.text += emoji;
    this.report?.(this.text);
  }

  protected follow({ scrollLeft, clientWidth }: HTMLElement): void {
    // The dot changes halfway between two pages: at a width of 400, a scroll of 190 gives 0.475
    // and page 0, one of 210 gives 0.525 and page 1.
    this.page.set(Math.round(scrollLeft / clientWidth));
  }
}
