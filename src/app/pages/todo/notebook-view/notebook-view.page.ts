/*
 * Shows a notebook with its tasks and lets each be ticked without leaving the page. A tick goes
 * through the action runner, whose steps call back here: `show` puts the changed task on screen at
 * once, while `settle` and `renew` read the notebook again. Tasks with a tick still out are held
 * in `underWay`, and both the shown data and every fresh read pass through `withTicks`, which lays
 * them over the server's answer.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { TodoDataService } from '@data/todo/todo-data.service';
import type { Notebook, TaskRow } from '@data/todo/todo.models';
import { injectActionRunner } from '@ui/basics/actions/action-runner';
import { InfoBoxComponent } from '@ui/basics/info-box/info-box.component';
import { FieldRowComponent } from '@ui/records/field-row/field-row.component';
import { RecordTabDirective } from '@ui/records/record-view/record-tab.directive';
import { RecordViewComponent } from '@ui/records/record-view/record-view.component';
import { RecordViewPage } from '@ui/records/record-view/record-view.page';
import type { ViewTable } from '@ui/records/record-view/view-table';
import { TODO } from '../addresses';
import { TaskRowComponent } from '../task-row/task-row.component';
import { injectTicking } from '../task-row/ticking';

type FullNotebook = Notebook & { tasks: TaskRow[] };

/** One notebook, whose tasks are ticked off on the spot. */
@Component({
  selector: 'app-notebook-view',
  imports: [
    FieldRowComponent,
    InfoBoxComponent,
    RecordTabDirective,
    RecordViewComponent,
    TaskRowComponent,
    TranslatePipe,
  ],
  template: `
    <record-view heading="NOTEBOOK_TITLE" [page]="this">
      <ng-template [recordTab]="table" let-notebook>
        <app-field-row label="NOTEBOOKS_RESPONSIBLE" [value]="notebook.responsible_id" />
        <h2 class="item-header">{{ 'TODO_TASKS' | translate }}</h2>
        @for (task of notebook.tasks; track task.id) {
          <todo-task-row [task]="task" [buttons]="['view']" (tick)="tick(task)" (view)="openTask(task)" />
        } @empty {
          <app-info-box iconName="information-circle-outline" [msgText]="'COMUN_LABEL_NODATALIST' | translate" />
        }
      </ng-template>
    </record-view>
  `,
  styleUrls: ['../../../../theme/erp/page-view.css', '../notebook-tasks.css'],
})
export class NotebookViewPage extends RecordViewPage<FullNotebook> {
  private readonly todo = inject(TodoDataService);
  private readonly ticks = injectActionRunner();
  private readonly ticking = injectTicking(this.todo, {
    show: (task) => this.show(task),
    settle: () => this.view.load(),
    renew: () => this.view.load(),
  });

  protected override readonly table: ViewTable<FullNotebook> = {
    model: 'note.book',
    read: (id) => this.read(id),
    editAddress: TODO.notebookEdit,
  };

  /** The ticks that the server hasn't answered yet: a read that overtakes them must not take them back. */
  private readonly underWay = new Map<number, TaskRow>();

  override onClickEdit(): void {
    void this.router.navigateByUrl(TODO.notebookEdit + this.view.id());
  }

  protected async tick(task: TaskRow): Promise<void> {
    // A second tap on a task whose change is still out is dropped, so two opposite changes of one
    // task don't cross.
    if (this.underWay.has(task.id)) return;
    await this.ticks.run(this.ticking, task);
    // Released after the run has ended; until then a reload still shows the ticked state instead
    // of the server's older one.
    this.underWay.delete(task.id);
  }

  protected openTask({ id }: TaskRow): void {
    void this.router.navigateByUrl(TODO.taskView + id);
  }

  private show(task: TaskRow): void {
    this.underWay.set(task.id, task);
    // While no notebook is loaded, `undefined` passes through unchanged. The map is filled first
    // because `withTicks` reads from it.
    this.view.data.update((notebook) => notebook && this.withTicks(notebook));
  }

  private async read(id: number): Promise<FullNotebook | undefined> {
    const notebook = await this.todo.readNotebook(id);
    return notebook && this.withTicks(notebook);
  }

  private withTicks(notebook: FullNotebook): FullNotebook {
    // The server's list decides which tasks there are and in what order. With tasks 4 and 5 read
    // and 5 under way, 4 comes from the server and 5 from the map; a held task that is missing
    // from the list isn't added. The copy leaves the given notebook untouched.
    return { ...notebook, tasks: notebook.tasks.map((task) => this.underWay.get(task.id) ?? task) };
  }
}
