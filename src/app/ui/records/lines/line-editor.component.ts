import { Component, effect, ElementRef, input, type OnInit, viewChild } from '@angular/core';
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
  readonly editor = input.required<LineEditor<L>>();

  private readonly lineForm = viewChild('lineForm', { read: ElementRef<HTMLElement> });
  protected readonly saving = new OneAtATime();

  constructor() {
    effect(() => this.lineForm()?.nativeElement.scrollIntoView({ block: 'nearest' }));
  }

  ngOnInit(): void {
    this.editor().prepare();
  }

  protected save(): void {
    void this.saving.run(() => this.editor().finish());
  }
}
