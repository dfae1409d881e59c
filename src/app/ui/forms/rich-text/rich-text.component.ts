import {
  afterNextRender,
  booleanAttribute,
  Component,
  computed,
  DestroyRef,
  effect,
  type ElementRef,
  inject,
  input,
  model,
  signal,
  untracked,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { isEmptyHtml } from '@ui/basics/html-view/empty-html';
import Squire from 'squire-rte';
import { editableHtml, withoutFences } from './editable-html';
import { RichTextToolbarComponent } from './rich-text-toolbar.component';

/**
 * A field for formatted text; its value is HTML. The editor rebuilds what it is given, but the value changes only with
 * an edit. Whoever imports this gets the editor into their bundle.
 */
@Component({
  selector: 'app-rich-text',
  imports: [RichTextToolbarComponent],
  template: `
    <small [class.must]="required()">{{ label() }}</small>
    @if (editor(); as editor) {
      <rich-text-toolbar [editor]="editor" />
    }
    <div
      #area
      class="formatted document"
      role="textbox"
      aria-multiline="true"
      [class.empty]="isEmpty()"
      [attr.aria-label]="label()"
      [attr.aria-placeholder]="placeholder()"
      [attr.aria-required]="required()"
      [attr.aria-invalid]="invalid()"
      [attr.aria-describedby]="describedBy()"
    ></div>
  `,
  styleUrls: ['../../basics/html-view/html-view.component.css', './rich-text.component.css'],
  encapsulation: ViewEncapsulation.None,
})
export class RichTextComponent {
  /** Texts are already translated. */
  readonly label = input.required<string>();
  readonly placeholder = input('');
  readonly required = input(false, { transform: booleanAttribute });
  readonly invalid = input(false);
  /** The id of its hint. */
  readonly describedBy = input<string>();
  readonly value = model.required<string>();

  private readonly area = viewChild.required<ElementRef<HTMLElement>>('area');

  protected readonly editor = signal<Squire | undefined>(undefined);
  protected readonly isEmpty = computed(() => isEmptyHtml(this.value()));

  /** The value that the editor was last given, and what it made of it. */
  private given = { value: '', rebuilt: '' };
  /** The value that the editor shows. */
  private shown?: string;

  constructor() {
    afterNextRender(() => this.editor.set(this.createEditor()));
    effect(() => {
      const [editor, value] = [this.editor(), this.value()];
      if (editor && value !== this.shown) untracked(() => this.give(editor, value));
    });
    inject(DestroyRef).onDestroy(() => this.editor()?.destroy());
  }

  private createEditor(): Squire {
    const undo = { documentSizeThreshold: 0, undoLimit: 500 };
    const editor = new Squire(this.area().nativeElement, { blockTag: 'P', sanitizeToDOMFragment: editableHtml, undo });
    // The text may have parts that can't be edited: there, its links live.
    for (const tap of ['click', 'auxclick']) editor.addEventListener(tap, holdLink);
    return editor.addEventListener('input', () => this.report(editor.getHTML()));
  }

  private give(editor: Squire, value: string): void {
    this.shown = value;
    editor.modifyDocument(() => editor.setHTML(value));
    this.given = { value, rebuilt: editor.getHTML() };
  }

  private report(html: string): void {
    this.shown = html === this.given.rebuilt ? this.given.value : withoutFences(html);
    this.value.set(this.shown);
  }
}

function holdLink(tap: Event): void {
  if ((tap.target as Element).closest('a')) tap.preventDefault();
}
