/*
 * Shows notes in two groups, open and done, where a tap moves a note across and a header button
 * switches dragging. The page owns the `dragging` signal and passes it down as an input. The list
 * describes its reading, grouping and saving in `table` and leaves the rest to `RecordListTab`.
 * `toggle` stores the new state through `flip` before it moves the note.
 */
import { Component, input, signal } from '@angular/core';
import { IonReorder } from '@ionic/angular/ion-reorder';
import type { Action } from '@ui/basics/actions/action-runner';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import type { ListTable } from '@ui/records/record-list/list-table';
import { RecordCardDirective } from '@ui/records/record-list/record-card.directive';
import { RecordListBarComponent } from '@ui/records/record-list/record-list-bar.component';
import { RecordListBodyComponent } from '@ui/records/record-list/record-list-body.component';
import { RecordListTab } from '@ui/records/record-list/record-list.page';

interface Note {
  id: number;
  name: string;
  open: boolean;
}

/** A list without a header of its own, whose rows change their group and can be dragged. */
@Component({
  selector: 'trial-notes',
  imports: [IonReorder, RecordCardDirective, RecordListBarComponent, RecordListBodyComponent],
  template: `
    <record-list-bar [list]="list" />
    <record-list-body [list]="list" [dragging]="dragging()">
      <ng-template [recordCard]="table" let-note>
        <div class="option">
          <button type="button" (click)="toggle(note)">{{ note.name }}</button>
          <ion-reorder />
        </div>
      </ng-template>
    </record-list-body>
  `,
  styles: ':host { display: contents; }',
})
export class NotesTrialComponent extends RecordListTab<Note> {
  readonly dragging = input(false);

  /**
   * `startsWith.grouping` refers to the id in the `groups` row, so both have to stay 2.
   */
  protected override readonly table: ListTable<Note> = {
    model: 'note.note',
    fields: ['name', 'open'],
    withoutPager: true,
    orders: [[1, 'COMUN_ORDER_MY_ORDER', '']],
    groups: [[2, 'TODO_TASK_COMPLETED', 'open']],
    startsWith: { grouping: 2 },
    // `true` sorts after `false`, so the descending order puts the open notes first.
    groupRead: () => ({ orderby: 'open DESC' }),
    groupTitle: (_, open) => (open ? 'Open' : 'Done'),
    leadingGroup: (_, open) => open === true,
    // The server numbers the notes in the sequence of `ids`, so the array has to arrive in the new
    // order.
    saveOrder: (ids) => this.odoo.sendRequest('/web/dataset/resequence', { model: 'note.note', ids }),
  };

  /**
   * States one change twice: `run` sends it to the server, `patch` gives it for the row at hand.
   * Both must negate the same field, or the list and the server would drift apart.
   */
  private readonly flip: Action<Note> = {
    quiet: true,
    run: ({ id, open }) => this.odoo.objectupdate('note.note', id, { open: !open }),
    patch: ({ open }) => ({ open: !open }),
  };

  /**
   * A falsy result from `act` leaves the note in its group. `note` must still hold the old `open`
   * at that point, because the target is its opposite: a note with `open: true` goes to the
   * `false` group.
   */
  protected async toggle(note: Note): Promise<void> {
    if (await this.act(this.flip, note)) await this.list.moveToGroup(note, !note.open);
  }
}

@Component({
  selector: 'app-list-tab-trial',
  imports: [NotesTrialComponent, PageHeaderComponent],
  template: `
    <app-page-header title="Notes">
      <button type="button" class="button outline small" (click)="dragging.set(!dragging())">Drag</button>
    </app-page-header>
    <trial-notes [dragging]="dragging()" />
  `,
})
export class ListTabTrialPage {
  protected readonly dragging = signal(false);
}
