import { afterNextRender, Component, computed, inject, Injector, input, signal, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@core/i18n/translate';
import { injectOpeningState } from '@core/navigation/showing';
import type { RecordRow } from '@core/server/types';
import { LocalConfigProvider } from '@core/settings/local-config.provider';
import { IonFooter } from '@ionic/angular/ion-footer';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { SheetService } from '@ui/basics/sheet/sheet.service';
import type { RecordListTab } from '@ui/records/record-list/record-list.page';
import { Subject } from 'rxjs';
import { TODO } from '../addresses';
import { NotebookListComponent } from '../notebook-list/notebook-list.component';
import { ReviewListComponent } from '../review-list/review-list.component';
import { TaskListComponent } from '../task-list/task-list.component';
import { ReviewFilter } from './review-filter';

const TABS = [
  { name: 'notebooks', label: 'NOTEBOOKS_TITLE' },
  { name: 'tasks', label: 'TODO_TASKS' },
  { name: 'reviews', label: 'TODO_REVIEWS' },
] as const;
type Tab = (typeof TABS)[number]['name'];

/** The to-do home: notebooks, tasks and reviews, one list at a time, and the button that adds to it. */
@Component({
  selector: 'app-task',
  imports: [
    IconComponent,
    IonFooter,
    NotebookListComponent,
    PageHeaderComponent,
    ReviewListComponent,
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
export class TaskPage {
  private readonly router = inject(Router);
  private readonly sheets = inject(SheetService);
  private readonly injector = inject(Injector);
  private readonly openingState = injectOpeningState();

  /** From the address: the tab to show, and a side sheet to open over it. */
  readonly update = input<string>();
  readonly sheet = input<'left' | 'right'>();

  private readonly list = viewChild<RecordListTab<RecordRow>>('list');

  protected readonly allTabs = TABS;
  /** None until the opening has told which, so that no other list loads. */
  protected readonly tabs = signal<Tab | undefined>(undefined);
  protected readonly filter = new ReviewFilter(inject(LocalConfigProvider));
  protected readonly reorder = signal(false);
  protected readonly rx_task_add = new Subject<number>();
  /** A new task would not be among the pending ones. */
  protected readonly canAdd = computed(() => this.tabs() !== 'tasks' || !this.filter.task_pending());

  private isOpening = false;

  ionViewWillEnter(): void {
    const opened = this.openingState();
    this.isOpening = !!opened;
    if (!opened) return;
    const tab = TABS.find(({ name }) => name === this.update())?.name ?? this.tabs() ?? 'notebooks';
    this.filter.take(opened);
    if (tab === this.tabs()) this.restartList();
    this.tabs.set(tab);
  }

  ionViewDidEnter(): void {
    if (this.isOpening && this.sheet()) void (this.sheet() === 'left' ? this.showLeftMenu() : this.showRightMenu());
  }

  protected chooseTab(tab: Tab): void {
    if (tab !== this.tabs()) this.filter.take();
    this.tabs.set(tab);
  }

  protected addItem(): void {
    if (this.tabs() === 'tasks') this.rx_task_add.next(1);
    else void this.router.navigateByUrl(this.tabs() === 'reviews' ? TODO.reviewAdd : TODO.notebookAdd);
  }

  protected resetTaskPending(): void {
    this.filter.end();
    this.restartList();
  }

  /** Once the list has its new inputs. */
  private restartList(): void {
    afterNextRender(() => this.list()?.enter(), { injector: this.injector });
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
