import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, effect, type ElementRef, inject, input, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { Camera } from '@core/phone/camera';
import { injectTranslate } from '@ui/basics/filters/translate';
import { IconComponent } from '@ui/basics/icon/icon.component';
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
  imports: [IconComponent, NgTemplateOutlet, TranslatePipe],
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
  protected readonly address = computed(() => {
    const address = linkAddress(this.typed());
    // The view plays no others.
    return this.opened()?.inserts !== 'video' || address?.startsWith('https:') ? address : undefined;
  });

  constructor() {
    effect(() => {
      for (const event of ['pathChange', 'input']) this.editor().addEventListener(event, () => this.readFormats());
    });
    effect(() => this.addressBox()?.nativeElement.focus());
  }

  protected labelOf({ label, number }: Tool): string {
    return [this.translate(label), number].filter(Boolean).join(' ');
  }

  protected use(tool: Tool): void {
    this.opened.set(undefined);
    this.typed.set('');
    if (tool.apply) tool.apply(this.editor().focus());
    else if (tool.inserts === 'image') void this.insertPicture();
    else if (tool.inserts === 'link' && this.active().has(tool)) this.editor().removeLink();
    else this.opened.set(tool);
  }

  protected insert(event: Event): void {
    event.preventDefault();
    const [address, kind] = [this.address(), this.opened()?.inserts];
    if (!address) return;
    this.close();
    if (kind === 'link') this.editor().makeLink(address);
    else this.editor().saveUndoState().insertElement(videoFrame(address));
  }

  protected close(): void {
    this.opened.set(undefined);
    this.editor().focus();
  }

  protected keepSelection(event: Event): void {
    if (!(event.target instanceof HTMLInputElement)) event.preventDefault();
  }

  private async insertPicture(): Promise<void> {
    const picture = await this.camera.pick({ quality: 50, side: 1600, editing: false }).catch(() => undefined);
    if (picture) this.editor().focus().saveUndoState().insertImage(picture, { alt: '' });
  }

  private readFormats(): void {
    const tools = TOOLS.flat().flatMap((tool) => tool.options ?? tool);
    this.active.set(new Set(tools.filter((tool) => tool.isOn?.(this.editor()))));
    this.isInTable.set(selectedBlocks(this.editor()).some((block) => block.closest('table')));
  }
}
