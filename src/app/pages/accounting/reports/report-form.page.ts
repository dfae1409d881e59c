import { computed, Directive, inject, Injector, runInInjectionContext } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';
import { onShowing, type OpeningState } from '@core/navigation/page-life';
import { DateTool } from '@core/tools/date-tool';
import { ReportDataService } from '@data/erp/report-data.service';
import { injectActionRunner } from '@ui/basics/actions/action-runner';
import { type FormState, injectForm } from '@ui/forms/form/form-state';
import type { FootButton } from '@ui/records/record-view/view-toolbar.component';
import type { ReportTable } from './report-table';

const DOWNLOAD = 'CRM_ACCOUNTING_RPT_BTN_DOWNLOAD';

/** A screen that has the server produce a report. A subclass gives the table, and shows `<report-form [page]="this">`. */
@Directive()
export abstract class ReportFormPage {
  private readonly injector = inject(Injector);
  protected readonly loading = inject(LoadingService);
  private readonly reports = inject(ReportDataService);
  private readonly runner = injectActionRunner();

  abstract readonly table: ReportTable;

  private made?: FormState;

  readonly foot_buttons = computed<FootButton[]>(() => [
    { label: DOWNLOAD, disabled: this.runner.isBusy(), handler: () => void this.onClick_download() },
  ]);

  constructor() {
    onShowing((opened) => this.enter(opened));
  }

  /** Made at its first use: a base class is built before its subclass has a table. */
  get form(): FormState {
    return (this.made ??= runInInjectionContext(this.injector, () =>
      injectForm(this.table.form, { isOffered: false }),
    ));
  }

  async onClick_download(): Promise<void> {
    const download = () => this.reports.openReport(this.table.wizard, this.form.allValues(), this.table);
    await this.runner.run({ label: DOWNLOAD, run: async () => (await this.isReady()) && download() });
  }

  /** A return leaves alone what was chosen, and what is on its way. */
  private enter(opened?: OpeningState): void {
    if (this.runner.isBusy() || (!opened && this.form.isChanged())) return;
    if (opened) {
      this.form.keeping?.begin();
      this.form.clear();
      this.form.choices.forget();
    } else this.form.choices.renew();
    this.form.fill(this.table.start(DateTool.getThisDayNoHour()));
  }

  /** Waits for the choices that start as chosen, and asks again for those that failed: without them nothing is sent. */
  private async isReady(): Promise<boolean> {
    const { form, table } = this;
    if (table.needs && !form.values()?.[table.needs]) return false;
    form.choices.retry();
    return (await form.check()) && !form.choices.failed().length;
  }
}
