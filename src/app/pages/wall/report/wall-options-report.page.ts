/*
 * Lets a reader choose reasons and write a comment, and sends both as a report on one post. The
 * reasons on offer are read once, when the sheet is created, while the chosen ones live in the
 * form together with the comment. Sending reads the form through two computed signals; only a
 * successful run marks the form as saved, closes the sheet and mentions the success.
 */
import { Component, computed, ElementRef, inject, input, signal } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';
import { TranslatePipe } from '@core/i18n/translate';
import { OdooProvider } from '@core/server/odoo.provider';
import { ArrayTool } from '@core/tools/array-tool';
import { WallDataService } from '@data/wall/wall-data.service';
import { injectActionRunner } from '@ui/basics/actions/action-runner';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { SheetComponent } from '@ui/basics/sheet/sheet.component';
import { closeSheet } from '@ui/basics/sheet/sheet.service';
import { injectForm } from '@ui/forms/form/form-state';
import { LeftUnsavedComponent } from '@ui/forms/form/left-unsaved.component';

interface Reason {
  id: number;
  name: string;
}

interface Report {
  /** In the order in which they were chosen. */
  reasons: readonly Reason[];
  comment: string;
}

/** The sheet in which a reader tells what is wrong with a post. */
@Component({
  selector: 'app-wall-options-report',
  imports: [IconComponent, LeftUnsavedComponent, SheetComponent, TranslatePipe],
  templateUrl: './wall-options-report.page.html',
  styleUrls: ['../../../../theme/erp/page-edit.css', './wall-options-report.page.css'],
})
export class WallOptionsReportPage {
  private readonly odoo = inject(OdooProvider);
  private readonly wall = inject(WallDataService);
  private readonly runner = injectActionRunner();
  private readonly loading = inject(LoadingService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** The post's id. */
  readonly dataid = input.required<number>();

  protected readonly reasons = signal<readonly Reason[]>([]);
  /**
   * True from the start, so that an empty list isn't taken for the answer before the reading has
   * ended.
   */
  protected readonly isReading = signal(true);
  /**
   * The sheet's key contains the post's id, such as 'report 42' for post 42, which keeps the forms
   * of different posts apart.
   */
  protected readonly form = injectForm<Report>(
    { reasons: { kind: 'own' }, comment: { kind: 'own' } },
    { start: { reasons: [], comment: '' }, sheet: () => `report ${this.dataid()}` },
  );
  /**
   * The server is sent ids, not whole reasons: choosing reason 4 and then reason 2 gives [4, 2].
   */
  protected readonly reasonsSelect = computed(() => (this.form.values()?.reasons ?? []).map(({ id }) => id));
  protected readonly comment = computed(() => this.form.values()?.comment ?? '');

  constructor() {
    void this.init();
  }

  protected onSelectReasons(reason: Reason): void {
    const chosen = this.form.values()?.reasons ?? [];
    const isChosen = this.reasonsSelect().includes(reason.id);
    // A tap toggles. With 4 and 2 chosen, tapping 7 gives 4, 2, 7, and tapping 2 takes it out
    // again by its id.
    this.form.change('reasons', isChosen ? ArrayTool.removeItem(chosen, reason.id, 'id') : [...chosen, reason]);
  }

  protected async onClick_Comments(): Promise<void> {
    const send = () => this.wall.setComments(this.dataid(), this.reasonsSelect(), this.comment());
    // The request starts before form.sent() is called, since arguments are evaluated from left to
    // right.
    const run = () => this.form.delivery.of(send(), this.form.sent());
    // Without success the sheet stays open, and what was written stays in the form.
    if (!(await this.runner.run({ run }))) return;
    // Comes before closing, so that the sheet doesn't close on a form that still counts as
    // unsaved.
    this.form.markSaved();
    closeSheet(this.element);
    void this.loading.mention('WALL_OPTIONS_COMMENTS_SENT');
  }

  /** Without reasons, a report can still be written in the user's own words. */
  private async init(): Promise<void> {
    try {
      const { records } = await this.odoo.searchRead<Reason>('denounce.reason', [], ['name', 'id'], 0);
      this.reasons.set(records);
    } catch (failure) {
      // The constructor doesn't wait for this method, so the failure has to end here.
      console.error(failure);
    } finally {
      // Ends the waiting state after a failure too.
      this.isReading.set(false);
    }
  }
}
