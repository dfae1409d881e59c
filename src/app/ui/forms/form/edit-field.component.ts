import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { injectTranslate } from '@core/i18n/inject-translate';
import { TranslatePipe } from '@core/i18n/translate';
import { htmlOfText, isFormatted, textOfHtml } from '@core/tools/plain-text';
import { isEmptyHtml } from '@ui/basics/html-view/empty-html';
import { ReadFailureComponent } from '@ui/basics/info-box/read-failure.component';
import { DateFieldComponent } from '../date-field/date-field.component';
import type { LocalDate } from '../date-field/local-text';
import { FormFieldInfoComponent } from '../form-field-info/form-field-info.component';
import { chosenPicture, PictureChoiceComponent } from '../image-piker/picture-choice.component';
import { FormattedFieldComponent } from '../rich-text/formatted-field.component';
import { SelectComponent } from '../select/select.component';
import { numberTexts } from './field-kinds';
import { NearestForm } from './nearest-form';

const linesOf = (html: unknown): string => (isEmptyHtml(html) ? '' : textOfHtml(html as string));

/** Several living pages may hold a field of the same name. */
let controls = 0;

/** One field of the nearest form, with its hints. A control of the screen's own stands inside it. */
@Component({
  selector: 'edit-field',
  imports: [
    DateFieldComponent,
    FormattedFieldComponent,
    FormFieldInfoComponent,
    FormsModule,
    PictureChoiceComponent,
    ReadFailureComponent,
    SelectComponent,
    TranslatePipe,
  ],
  templateUrl: './edit-field.component.html',
  styleUrls: ['../../../../theme/erp/page-edit.css', '../../../../theme/controls.css', './edit-field.component.css'],
  host: { '[class.gone]': '!isShown()' },
})
export class EditFieldComponent {
  private readonly translate = injectTranslate();
  protected readonly form = inject(NearestForm).form;

  /** The server's name of the field. */
  readonly name = input.required<string>();

  protected readonly asHtml = htmlOfText;
  protected readonly controlId = `field-${controls++}`;
  protected readonly field = computed(() => {
    const field = this.form().fields[this.name()];
    if (!field) throw new Error(`The form has no field "${this.name()}".`);
    return field;
  });
  protected readonly title = computed(() => {
    const { label } = this.field();
    return label ? this.translate(label) : '';
  });
  protected readonly value = computed(() => this.form().values()?.[this.name()]);
  protected readonly start = computed(() => {
    const { start } = this.field();
    return start && (this.form().values()?.[start] as LocalDate | undefined);
  });
  protected readonly hint = computed(() => this.form().hintOf(this.name()));
  protected readonly isRequired = computed(() => this.form().holds(this.field().required));
  protected readonly isShown = computed(() => this.form().holds(this.field().shown ?? true));
  protected readonly isLocked = computed(() => this.form().holds(this.field().locked));
  protected readonly note = computed(() => {
    const { note } = this.field();
    return typeof note === 'function' ? note(this.form().values() ?? {}) : note;
  });

  protected readonly options = computed(() =>
    (this.field().options ?? []).map(([value, label]) => [value, this.translate(label)] as const),
  );
  protected readonly option = computed(() => this.options().find(([value]) => value === this.value()) ?? false);

  private readonly numberTexts = computed(() => numberTexts[this.field().kind === 'money' ? 'money' : 'number']);
  /** What is typed into a number field stands as it is until the field is left. */
  private readonly typed = signal<{ text: string; value: unknown } | undefined>(undefined);
  private readonly typedText = computed(() => {
    const typed = this.typed();
    return typed?.value === this.value() ? typed?.text : undefined;
  });
  protected readonly numberText = computed(() => {
    const value = this.value();
    return this.typedText() ?? (value || value === 0 ? this.numberTexts().write(value) : '');
  });
  /** A number that stood in the field before is never read: it may have more decimals than are shown. */
  private before = { text: '', value: undefined as unknown };
  /** The signs of the written number that its user has left standing. Of one that was refused, a comma may be one. */
  private standing = ',';

  /** Stays so when its last formatted word is deleted. */
  protected readonly isFormatted = linkedSignal<unknown, boolean>({
    source: this.value,
    computation: (value, before) => !!value && (!!before?.value || isFormatted(value as string)),
  });
  /** An HTML text without formatting. Line breaks at its end stay as they are typed. */
  protected readonly lines = linkedSignal<unknown, string>({
    source: this.value,
    computation: (value, before) => (before && htmlOfText(before.value) === value ? before.value : linesOf(value)),
  });

  protected readonly storedPicture = computed(() => this.form().readValue(this.name()) as string | false);
  protected readonly newPicture = computed(() => chosenPicture(this.value()));

  protected change(value: unknown): void {
    this.form().change(this.name(), value);
  }

  protected changeLines(text: string): void {
    const read = this.form().readValue(this.name());
    this.lines.set(text);
    this.change(text === linesOf(read) ? read : htmlOfText(text));
  }

  protected enterNumber(box: HTMLInputElement): void {
    this.before = { text: this.numberText(), value: this.value() };
    box.select();
  }

  /** Before each change of the text. One that replaces all of it leaves nothing standing. */
  protected beginChange({ value, selectionStart, selectionEnd }: HTMLInputElement): void {
    // What was refused still stands as it was typed.
    if (this.typedText() === undefined && typeof this.value() !== 'string') this.standing = value;
    if (selectionStart === 0 && selectionEnd === value.length) this.standing = '';
  }

  protected changeNumber(text: string): void {
    this.standing = [...this.standing].filter((sign) => text.includes(sign)).join('');
    const { before } = this;
    const isBack = typeof before.value === 'number' && text === before.text;
    const value = isBack ? before.value : this.numberTexts().read(text, this.standing);
    this.typed.set({ text, value });
    this.change(value);
  }

  protected leaveNumber(box: HTMLInputElement): void {
    this.typed.set(undefined);
    // Left before the field was drawn anew, it would keep what was typed: "6.500" for 6.5.
    box.value = this.numberText();
  }
}
