/*
 * Offers the tools of `TOOLS` for a Squire editor that is handed in. `use` either acts on the
 * editor at once or leaves the tool open, and for a tool that needs an address `insert` finishes
 * the work. The editor's events drive `readFormats`, which notes the formats of the selection;
 * `use` relies on that too, since a link tool that is on removes the link instead of asking for an
 * address.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { injectTranslate } from '@core/i18n/inject-translate';
import { TranslatePipe } from '@core/i18n/translate';
import { Camera } from '@core/phone/camera';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { FormFieldInfoComponent } from '@ui/forms/form-field-info/form-field-info.component';
import type Squire from 'squire-rte';
import { selectedBlocks } from './blocks';
import { linkAddress, videoFrame } from './editable-html';
import { type Tool, TOOLS } from './tools';

/**
 * The editor's buttons in one row. A tool's options, or the address that it asks for, take that row's place: a sheet
 * would close the keyboard and hide the selection.
 */
@Component({
  selector: 'rich-text-toolbar',
  imports: [FormFieldInfoComponent, IconComponent, NgTemplateOutlet, TranslatePipe],
  templateUrl: './rich-text-toolbar.component.html',
  styleUrl: './rich-text-toolbar.component.css',
  host: { '(mousedown)': 'keepSelection($event)' },
})
export class RichTextToolbarComponent {
  private readonly camera = inject(Camera);
  private readonly translate = injectTranslate();

  readonly editor = input.required<Squire>();

  private readonly addressBox = viewChild<ElementRef<HTMLInputElement>>('box');

  protected readonly groups = TOOLS;
  protected readonly opened = signal<Tool | undefined>(undefined);
  /** The tools whose format the selection has. */
  protected readonly active = signal<ReadonlySet<Tool>>(new Set());
  protected readonly isInTable = signal(false);
  protected readonly typed = signal('');
  protected readonly address = computed(() => linkAddress(this.typed()));
  /** The address is no video's; until another one is typed. */
  protected readonly refused = linkedSignal({ source: this.typed, computation: () => false });

  constructor() {
    effect(() => {
      for (const event of ['pathChange', 'input']) this.editor().addEventListener(event, () => this.readFormats());
    });
    // The box exists only while an address is asked for, so this runs again when it appears and
    // moves the focus into it.
    effect(() => this.addressBox()?.nativeElement.focus());
  }

  /**
   * A label translated as "Heading" with the number 2 gives "Heading 2"; without a number the
   * label stands alone.
   */
  protected labelOf({ label, number }: Tool): string {
    return [this.translate(label), number].filter(Boolean).join(' ');
  }

  protected use(tool: Tool): void {
    // Whatever was open closes first, and an address typed for an earlier tool must not turn up in
    // the next one.
    this.opened.set(undefined);
    this.typed.set('');
    if (tool.apply) tool.apply(this.editor().focus());
    else if (tool.inserts === 'image') void this.insertPicture();
    else if (tool.inserts === 'link' && this.active().has(tool)) this.editor().removeLink();
    else this.opened.set(tool);
  }

  protected insert(event: Event): void {
    event.preventDefault();
    const address = this.address();
    if (!address) return;
    const video = this.opened()?.inserts === 'video' && videoFrame(address);
    if (video === undefined) return this.refused.set(true);
    // Only now, because closing clears `opened`, which the check above reads. It also gives the
    // editor its focus back before anything is inserted.
    this.close();
    if (video) this.editor().saveUndoState().insertElement(video);
    else this.editor().makeLink(address);
  }

  protected close(): void {
    this.opened.set(undefined);
    this.editor().focus();
  }

  /**
   * Pressing a button would take the focus from the editor, and the selection with it. The address
   * box is exempt, as it needs the focus for typing.
   */
  protected keepSelection(event: Event): void {
    if (!(event.target instanceof HTMLInputElement)) event.preventDefault();
  }

  private async insertPicture(): Promise<void> {
    // A pick that fails or is cancelled ends as no picture, and the text stays untouched.
    const picture = await this.camera.pick({ quality: 50, side: 1600, editing: false }).catch(() => undefined);
    if (picture) this.editor().focus().saveUndoState().insertImage(picture, { alt: '' });
  }

  private readFormats(): void {
    // A tool with options is replaced by them, so `active` holds the single options and not the
    // tool that opens them.
    const tools = TOOLS.flat().flatMap((tool) => tool.options ?? tool);
    this.active.set(new Set(tools.filter((tool) => tool.isOn?.(this.editor()))));
    // One selected block inside a table is enough.
    this.isInTable.set(selectedBlocks(this.editor()).some((block) => block.closest('table')));
  }
}
