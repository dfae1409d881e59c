import {
  afterRenderEffect,
  Component,
  ElementRef,
  inject,
  input,
  type OnInit,
  untracked,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import type { RecordRow } from '@core/server/types';
import { OneAtATime } from '@core/tools/one-at-a-time';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { InfoBoxComponent } from '@ui/basics/info-box/info-box.component';
import { LoadedComponent } from '@ui/basics/loaded/loaded.component';
import { EditFieldsComponent } from '@ui/forms/form/edit-fields.component';
import { FormComponent } from '@ui/forms/form/form.component';
import { LineCardComponent } from './line-card.component';
import type { LineEditor } from './line-editor';

/** The lines of a record in its form: their cards, or in their place the form of the one that is open. */
@Component({
  selector: 'line-editor',
  imports: [
    EditFieldsComponent,
    FormComponent,
    IconComponent,
    InfoBoxComponent,
    LineCardComponent,
    LoadedComponent,
    TranslatePipe,
  ],
  templateUrl: './line-editor.component.html',
  styleUrls: ['./lines.css', './line-editor.component.css'],
})
export class LineEditorComponent<L extends RecordRow> implements OnInit {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly editor = input.required<LineEditor<L>>();

  private readonly lineForm = viewChild('lineForm', { read: ElementRef<HTMLElement> });
  protected readonly saving = new OneAtATime();

  private scroller?: HTMLElement;
  /** Where the page stood when a line was opened: its form is shorter than the cards that make room for it. */
  private place = 0;
  private openId: unknown;

  constructor() {
    afterRenderEffect(() => this.follow(this.lineForm()?.nativeElement));
  }

  ngOnInit(): void {
    this.editor().prepare();
    void this.host
      .closest('ion-content')
      ?.getScrollElement()
      .then((scroller) => (this.scroller = scroller));
  }

  protected open(line?: L): void {
    this.place = this.scroller?.scrollTop ?? 0;
    if (line) this.editor().open(line);
    else this.editor().add();
  }

  protected save(): void {
    void this.saving.run(() => this.editor().take());
  }

  /** Leads into the form of an open line, and then back to the page's place and the line's card. */
  private follow(form: HTMLElement | undefined): void {
    const closedId = this.openId;
    this.openId = form && untracked(() => this.editor().form.values()?.id);
    if (form) {
      form.scrollIntoView({ block: 'nearest' });
      return form.querySelector('h3')?.focus({ preventScroll: true });
    }
    if (closedId === undefined) return;
    if (this.scroller) this.scroller.scrollTop = this.place;
    const card = this.host.querySelector(`[data-line="${closedId}"]`);
    card?.scrollIntoView({ block: 'nearest' });
    card?.querySelector('button')?.focus({ preventScroll: true });
  }
}
