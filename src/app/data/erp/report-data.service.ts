import { inject, Injectable } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';
import { TranslateService } from '@core/i18n/translate';
import { DeviceFiles } from '@core/phone/files';
import type { UserContext } from '@core/server/odoo-rpc.service';
import { OdooProvider } from '@core/server/odoo.provider';
import { saved } from '@core/server/results';
import { LONG_CALL_LIMIT_MS } from '@core/server/time-limit';
import type { FieldList } from '@core/server/types';
import { callButton } from './button-call';

/** Where a report's requests differ from the usual ones. */
export interface ReportOptions {
  /** What its check carries of the session's context; all of it when missing. */
  checkContext?: (session: UserContext) => UserContext;
  /** What is read of the produced file; its name when missing. */
  nameFields?: FieldList;
}

/** A slash in a document's title is no folder, but the saver would take it for one. */
export const asFileName = (title: string): string => title.replace(/[\\/]/g, '-');

/** Brings documents that the server produces to the phone's viewers. */
@Injectable({ providedIn: 'root' })
export class ReportDataService {
  private readonly odoo = inject(OdooProvider);
  private readonly files = inject(DeviceFiles);
  private readonly loading = inject(LoadingService);
  private readonly translate = inject(TranslateService);

  /** The server for the steps of a report, which take longer than other calls may. */
  private readonly patient = {
    getContext: () => this.odoo.getContext(),
    sendRequest: <T>(path: string, params: object) => this.odoo.sendRequest<T>(path, params, LONG_CALL_LIMIT_MS),
  };

  /** Stores a file, replacing one of its name, and opens it by its type. Nobody waits for it. */
  saveandOpenFile(file: Blob, name: string): void {
    // A name from the server may hold a path: only its last part names the file.
    const ownName = name.split(/[\\/]/).at(-1) || 'document';
    this.files.saveAndOpen(file, ownName).catch((error: unknown) => {
      console.error('A file was not opened:', error);
      this.loading.showError(this.translate.instant('BASE_LABEL_FILE_FAILED'));
    });
  }

  /** Downloads a document and opens it. */
  async openDocument(path: string, name: string): Promise<void> {
    this.saveandOpenFile(await this.odoo.sendRequestGet(path), name);
  }

  /** Lets a report wizard of the server produce its file from the values of a form, and opens it. */
  async openReport(wizardModel: string, values: object, options: ReportOptions = {}): Promise<void> {
    const { checkContext = (session) => session, nameFields = ['filename'] } = options;
    const wizard = await saved(this.call<number>(wizardModel, 'create', [values]));
    const context = checkContext(this.odoo.getContext());
    const file = (await callButton(this.patient, wizardModel, 'check_report', wizard, context))?.res_id;
    if (!file) throw new Error('The server produced no file.');
    const records = await this.call<{ filename?: string }[]>('base.file.report', 'read', [[file], nameFields]);
    const name = records[0]?.filename;
    if (!name) throw new Error('The file has no name.');
    const path = `/web/content/base.file.report/${file}/file/${encodeURIComponent(name)}`;
    await this.openDocument(path, asFileName(name));
  }

  private call<T>(model: string, method: string, args: unknown[]): Promise<T> {
    const kwargs = { context: this.odoo.getContext() };
    return this.odoo.callPlain(model, method, args, kwargs, LONG_CALL_LIMIT_MS);
  }
}
