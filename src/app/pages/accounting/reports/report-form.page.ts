import { Directive, inject, Injector, type OnInit, runInInjectionContext } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';
import { injectOpeningState } from '@core/navigation/page-life';
import { DateTool } from '@core/tools/date-tool';
import { ReportDataService } from '@data/erp/report-data.service';
import { injectActionRunner } from '@ui/basics/actions/action-runner';
import { type FormState, injectForm } from '@ui/forms/form/form-state';
import type { FootButton } from '@ui/records/record-view/view-toolbar.component';
import type { ReportTable } from './report-table';

/** A screen that has the server produce a report. A subclass gives the table, and shows `<report-form [page]="this">`. */
@Directive()
export abstract class ReportFormPage implements OnInit {
  private readonly injector = inject(Injector);
  protected readonly loading = inject(LoadingService);
  private readonly reports = inject(ReportDataService);
  private readonly runner = injectActionRunner();
  private readonly openingState = injectOpeningState();

  abstract readonly table: ReportTable;

  /** Made once the subclass has its table. */
  form!: FormState;
  readonly foot_buttons: FootButton[] = [
    { label: 'CRM_ACCOUNTING_RPT_BTN_DOWNLOAD', ask: true, handler: () => void this.onClick_download() },
  ];

  ngOnInit(): void {
    this.form = runInInjectionContext(this.injector, () => injectForm(this.table.form));
  }

  /** A return leaves alone what was chosen, and what is on its way. */
  ionViewWillEnter(): void {
    if (this.runner.isBusy()) return;
    if (!this.openingState() && this.form.isChanged()) return;
    this.form.clear();
    this.form.choices.forget();
    this.form.fill(this.table.start(DateTool.getThisDayNoHour()));
  }

  async onClick_download(): Promise<void> {
    const download = () => this.reports.openReport(this.table.wizard, this.form.allValues(), this.table);
    await this.runner.run({ run: async () => (await this.isReady()) && download() });
  }

  /** Waits for the choices that start as chosen, and asks again for those that failed: without them nothing is sent. */
  private async isReady(): Promise<boolean> {
    const { form, table } = this;
    if (table.needs && !form.values()?.[table.needs]) return false;
    form.choices.retry();
    return (await form.check()) && !form.choices.failed().length;
  }
}
