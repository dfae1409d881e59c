/*
 * Shows to-do tasks as a record list, set up by one table that gives the scope, orders, filters
 * and groupings. The table's functions read the inputs when they are called, so a new review or
 * mode counts from the next read on. A tick patches the row first and regroups it once the server
 * has answered; a failure reloads the list. The modes belong to the parent: the chips only ask it
 * to end them, and the list reads again after the inputs have changed.
 */
import {
  afterNextRender,
  Component,
  computed,
  inject,
  Injector,
  input,
  type OnChanges,
  output,
  type SimpleChanges,
} from '@angular/core';
import type { Domain } from '@core/server/types';
import { storageKeyObjectFilterTask, storageKeyObjectGroupTask, storageKeyObjectOrderTask } from '@core/settings/keys';
import { activeRecord } from '@data/erp/button-call';
import { allTasks, pendingBeside, tasksOfReview } from '@data/todo/task-domains';
import { taskContext, TodoDataService } from '@data/todo/todo-data.service';
import { DONE, IN_PROCESS, taskListModel, type TaskRow } from '@data/todo/todo.models';
import type { BarChoice } from '@ui/lists/list-toolbar/choice-bar.component';
import { flipping } from '@ui/records/record-list/flipping';
import type { ListTable } from '@ui/records/record-list/list-table';
import { RecordCardDirective } from '@ui/records/record-list/record-card.directive';
import { RecordListBarComponent } from '@ui/records/record-list/record-list-bar.component';
import { RecordListBodyComponent } from '@ui/records/record-list/record-list-body.component';
import { RecordListPage } from '@ui/records/record-list/record-list.page';
import { TODO } from '../addresses';
import { TaskRowComponent } from '../task-row/task-row.component';
import { injectTicking } from '../task-row/ticking';
import { deletion, FAVORITES_FIRST, MOST_RECENT, MY_ORDER, myOrder, orders } from '../todo-list';
import { regroup } from './regroup';
import { TodoStatusPipe } from './todo-status.pipe';

const BY_COMPLETION = 2;

/**
 * Terms without an operator between them are joined by "and", so a task passes only if its stage
 * has this number both as its sequence and as its id.
 */
const inStage = (stage: number): Domain => [
  ['agreement_state_id.sequence', '=', stage],
  ['agreement_state_id', '=', stage],
];

/** The tasks tab: all tasks, those of one review, or the agreements that are pending beside it. */
@Component({
  selector: 'todo-task-list',
  imports: [RecordCardDirective, RecordListBarComponent, RecordListBodyComponent, TaskRowComponent],
  template: `
    <record-list-bar [list]="list" [ownChoices]="chips()" />
    <record-list-body [list]="list" [dragging]="reorder()">
      <ng-template [recordCard]="table" let-task>
        <todo-task-row
          [task]="task"
          [buttons]="['view', 'favorite', 'edit', 'remove']"
          [draggable]="reorder()"
          (tick)="runner.run(tick, task)"
          (view)="openRecord(task.id)"
          (favorite)="act(favorite, task)"
          (edit)="editRecord(task.id)"
          (remove)="act(remove, task)"
        />
      </ng-template>
    </record-list-body>
  `,
  styleUrl: '../todo-list.css',
})
export class TaskListComponent extends RecordListPage<TaskRow> implements OnChanges {
  private readonly todo = inject(TodoDataService);
  private readonly injector = inject(Injector);
  /**
   * Made by hand for the group titles. The pipe injects its translator while it is constructed, so
   * it has to be created here, in a field initializer, where injection is allowed.
   */
  private readonly status = new TodoStatusPipe();

  /** The review that narrows the list. */
  readonly note_id = input<number>();
  /** That review's own tasks, when the list is to show what is pending beside them. */
  readonly task_pending = input<readonly number[]>();
  /** Rows are dragged into the manual order. */
  readonly reorder = input(false);
  /**
   * The parent must clear the review inputs in its handler, because the list reads again right
   * after the next render.
   */
  readonly btnTaskPendingClicked = output();
  /**
   * Emitted only with false, to ask the parent to leave the mode; an input can't be set from in
   * here.
   */
  readonly unsetReorder = output<boolean>();

  protected override readonly table: ListTable<TaskRow> = {
    model: 'note.note',
    fields: taskListModel,
    domain: () => this.scope(),
    // The review's keys are spread last and so win over the same keys of taskContext. Without a
    // grouping, group_by is an empty list.
    context: () => ({ ...taskContext, group_by: this.groupTerm() ?? [], params: {}, ...this.reviewContext() }),
    withoutPager: true,
    search: { fields: ['name', 'memo'] },
    orders: [myOrder, ...orders(FAVORITES_FIRST)],
    filters: () => [
      [2, 'FILTER_ACTIVE', [['open', '=', true]]],
      [3, 'FILTER_ARCHIVE', [['open', '=', false]]],
      [5, 'FILTER_MY_TASKS', [['user_id', '=', this.uid]]],
      [6, 'NOTEBOOKS_MY_NOTEBOOK', [['note_book_id.responsible_id', '=', this.uid]]],
      [7, 'FILTER_SHARED_ME', [['attendees_ids', 'in', this.uid]]],
      [8, 'TODO_STATE_PROGRESS', inStage(IN_PROCESS)],
      [9, 'TODO_STATE_APPROVED', inStage(DONE)],
    ],
    groups: [
      [BY_COMPLETION, 'TODO_TASK_COMPLETED', 'open'],
      [3, 'NOTEBOOKS_TITLE', 'note_book_id'],
      [4, 'GROUP_DAY', 'create_date:day'],
      [5, 'GROUP_WEEK', 'create_date:week'],
      [6, 'GROUP_YEAR', 'create_date:year'],
      [7, 'GROUP_STAGE', 'agreement_state_id'],
      [8, 'GROUP_USER', 'user_id'],
      [9, 'GROUP_MANAGEMENT_GROUP', 'group_id'],
      [10, 'GROUP_CREATE_DATE', 'create_date'],
      [11, 'GROUP_WRITE_DATE', 'write_date'],
    ],
    favorites: () => ['its_favorite', '=', true],
    keepsFavorites: true,
    startsWith: { order: MOST_RECENT, grouping: BY_COMPLETION },
    keptUnder: {
      filter: storageKeyObjectFilterTask,
      grouping: storageKeyObjectGroupTask,
      order: storageKeyObjectOrderTask,
    },
    // Descending puts true before false, so the group of open tasks comes ahead of the completed
    // ones. For other terms this gives false instead of an order.
    groupRead: (term) => ({ orderby: term === 'open' && 'open DESC' }),
    groupTitle: (term, value) => term === 'open' && this.status.transform(value),
    // Compares strictly with true, so neither the completed group nor a group of another term
    // leads.
    leadingGroup: (term, value) => term === 'open' && value === true,
    // The manual order is saved together with the current grouping's term, which is undefined
    // while the list isn't grouped.
    saveOrder: (ids) => this.todo.orderTasks(ids, this.groupTerm()),
    viewAddress: TODO.taskView,
    editAddress: TODO.taskEdit,
  };

  protected readonly tick = injectTicking(this.todo, {
    show: (task) => this.list.patch(task, task),
    settle: (task) => regroup(this.list, task),
    renew: () => this.list.reload(),
  });
  protected readonly favorite = flipping<TaskRow>(this.list, 'its_favorite', (id, isOn) =>
    this.todo.setFavoriteTask(id, isOn),
  );
  protected readonly remove = deletion<TaskRow>(this.list, 'TODO_TASK_MSG_DELETE', (id) => this.todo.deleteTask(id));

  /** Each tells of a mode of the list, and ends it. */
  protected readonly chips = computed(() => {
    // Both chips can stand side by side, reordering first; with neither mode on, the list is
    // empty.
    const chip = { icon: 'close-circle', isOn: true } as const;
    const chips: BarChoice[] = [];
    if (this.reorder()) chips.push({ ...chip, caption: 'COMUN_REORDER', choose: () => this.unsetReorder.emit(false) });
    if (this.note_id()) {
      const choose = () => this.showAll();
      chips.push({ ...chip, caption: 'COMUN_FILTERBY', names: ['TODO_REVIEWS'], choose });
    }
    return chips;
  });

  /**
   * Runs for a change of any input, but acts only when reorder has just been switched on.
   * Switching it off leaves the chosen order alone. At the first binding only the order is preset
   * and no read is started here.
   */
  ngOnChanges(changes: SimpleChanges): void {
    if (!changes['reorder'] || !this.reorder()) return;
    this.list.choices.preset({ order: MY_ORDER });
    // What is dragged must stand in the order that it changes.
    if (!changes['reorder'].firstChange) void this.list.enter();
  }

  /** Begins anew once it has its new inputs. */
  private showAll(): void {
    this.btnTaskPendingClicked.emit();
    // The parent's new inputs arrive only with the next render; entering at once would still read
    // with the old review. The injector is passed because a click runs outside an injection
    // context.
    afterNextRender(() => void this.list.enter(), { injector: this.injector });
  }

  /**
   * The pending ids count only beside a review. With review 7 and an empty list of ids the scope
   * is still pendingBeside, since an empty array is truthy; only without ids does it become
   * tasksOfReview(7).
   */
  private scope(): Domain {
    const [review, ownIds] = [this.note_id(), this.task_pending()];
    if (!review) return allTasks;
    return ownIds ? pendingBeside(ownIds) : tasksOfReview(review);
  }

  private reviewContext(): object {
    const id = this.note_id();
    if (!id) return {};
    const record = activeRecord('note.note', id);
    // The order of the spread matters: the record's keys may replace the two defaults before it,
    // but not the last key.
    return { default_note_id: id, search_default_note_id: id, ...record, search_disable_custom_filters: true };
  }

  /**
   * The parameter of the chosen grouping, such as open or create_date:day. The context and
   * saveOrder share it, so both follow the same grouping.
   */
  private groupTerm(): string | undefined {
    const { choices } = this.list;
    return choices.isGrouped() ? choices.grouping()?.parameter : undefined;
  }
}
