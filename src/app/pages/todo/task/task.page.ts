import { Component, computed, inject, input, signal } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@core/i18n/translate';
import { keepAsLeft, onShowing } from '@core/navigation/page-life';
import { idOf, idsOf, type Scoped } from '@core/navigation/scope';
import { IonFooter } from '@ionic/angular/ion-footer';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { SheetService } from '@ui/basics/sheet/sheet.service';
import { TabPanelDirective } from '@ui/basics/tabs/tab-panel.directive';
import { TabRowComponent } from '@ui/basics/tabs/tab-row.component';
import { TODO } from '../addresses';
import { NotebookListComponent } from '../notebook-list/notebook-list.component';
import { ReviewListComponent } from '../review-list/review-list.component';
import { openTaskAdd } from '../task-add/open-task-add';
import { TaskListComponent } from '../task-list/task-list.component';

const TABS = [
  ['notebooks', 'NOTEBOOKS_TITLE'],
  ['tasks', 'TODO_TASKS'],
  ['reviews', 'TODO_REVIEWS'],
] as const;
type Tab = (typeof TABS)[number][0];

/** The to-do home: notebooks, tasks and reviews, one list at a time, and the button that adds to it. */
@Component({
  selector: 'app-task',
  imports: [
    IconComponent,
    IonFooter,
    NotebookListComponent,
    PageHeaderComponent,
    ReviewListComponent,
    TabPanelDirective,
    TabRowComponent,
    TaskListComponent,
    TranslatePipe,
  ],
  templateUrl: './task.page.html',
  styleUrl: '../../../../theme/controls.css',
  styles: `
    :host {
      background: var(--content-bg);
    }
    ion-footer {
      display: grid;
      place-items: center;
      margin-top: auto;
      padding: var(--vq-space-2);
    }
    ion-footer .fab {
      width: 48px;
      height: 48px;
    }
  `,
})
export class TaskPage implements Scoped<'/app/todo/task/tasks'> {
  private readonly router = inject(Router);
  private readonly sheets = inject(SheetService);

  /** From the address: the tab to show, and a side sheet to open over it. */
  readonly update = input<string>();
  readonly sheet = input<'left' | 'right'>();
  /** From the address, too: a review, and its own tasks where the list is to show what is pending beside them. */
  readonly task_note_id = input(undefined, { transform: idOf });
  readonly task_pending = input(undefined, { transform: idsOf });

  protected readonly allTabs = TABS;
  /** None until the opening has told which, so that no other list loads. */
  protected readonly tabs = signal<Tab | undefined>(undefined);
  /** The user has ended the review's filter. */
  protected readonly showsAll = signal(false);
  protected readonly review = computed(() => (this.showsAll() ? undefined : this.task_note_id()));
  protected readonly pending = computed(() => (this.showsAll() ? undefined : this.task_pending()));
  protected readonly reorder = signal(false);
  /** A new task would not be among the pending ones. */
  protected readonly canAdd = computed(() => this.tabs() !== 'tasks' || !this.pending());

  private isOpening = false;

  constructor() {
    const left = keepAsLeft('home', () => ({ tab: this.tabs(), showsAll: this.showsAll() }));
    onShowing((opened) => {
      this.isOpening = !!opened;
      if (!opened) return;
      const { tab, showsAll = false } = left() ?? {};
      this.showsAll.set(showsAll);
      this.tabs.set(tab ?? TABS.find(([tab]) => tab === this.update())?.[0] ?? this.tabs() ?? 'notebooks');
    });
  }

  ionViewDidEnter(): void {
    if (this.isOpening && this.sheet()) void (this.sheet() === 'left' ? this.showLeftMenu() : this.showRightMenu());
  }

  protected chooseTab(tab: Tab): void {
    this.tabs.set(tab);
  }

  protected addItem(): void {
    if (this.tabs() === 'tasks') void openTaskAdd(this.sheets, this.review() ?? false);
    else void this.router.navigateByUrl(this.tabs() === 'reviews' ? TODO.reviewAdd : TODO.notebookAdd);
  }

  protected resetTaskPending(): void {
    this.showsAll.set(true);
  }

  private async showRightMenu(): Promise<void> {
    const load = () => import('../side-sheets/task-right-menu.page').then((m) => m.TaskRightMenuPage);
    const result = await this.sheets.open<{ reorder: boolean }>(load, { reorder: this.reorder() });
    if (result) this.reorder.set(result.reorder);
  }

  private async showLeftMenu(): Promise<void> {
    await this.sheets.open(() => import('../side-sheets/task-left-menu.page').then((m) => m.TaskLeftMenuPage), {});
  }
}
