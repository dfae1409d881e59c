import { inject, Injectable } from '@angular/core';
import { DeviceFiles } from '@core/phone/files';
import { HttpFailure } from '@core/server/failures';
import { OdooProvider } from '@core/server/odoo.provider';
import { LONG_CALL_LIMIT_MS } from '@core/server/time-limit';
import { callButton } from './button-call';

/** Brings documents that the server produces to the phone's viewers. */
@Injectable({ providedIn: 'root' })
export class ReportDataService {
  private readonly odoo = inject(OdooProvider);
  private readonly files = inject(DeviceFiles);

  /** The server for a button that produces a report, which takes longer than other calls may. */
  private readonly patient = {
    getContext: () => this.odoo.getContext(),
    sendRequest: <T>(path: string, params: object) => this.odoo.sendRequest<T>(path, params, LONG_CALL_LIMIT_MS),
  };

  /** Stores a file, replacing one of its name, and opens it by its type. Nobody waits for it or hears of a failure. */
  saveandOpenFile(file: Blob, name: string): void {
    // A name from the server may hold a path: only its last part names the file.
    const ownName = name.split(/[\\/]/).at(-1) || 'document';
    this.files.saveAndOpen(file, ownName).catch((error: unknown) => console.error(JSON.stringify(error)));
  }

  /** Downloads a document and opens it. A page in its place is the server's way to say that there is none. */
  async openDocument(path: string, name: string): Promise<void> {
    const file = await this.odoo.sendRequestGet(path);
    if (file.type.startsWith('text/html')) throw new HttpFailure(200, 'No document', path, await file.text());
    this.saveandOpenFile(file, name);
  }

  /** Lets a report wizard of the server produce its file from the values of a form, and opens it. */
  async openReport(wizardModel: string, values: Record<string, unknown>): Promise<void> {
    const wizard = await this.odoo.call<number>(wizardModel, 'create', [values]);
    const produced = await callButton(this.patient, wizardModel, 'check_report', wizard, this.odoo.getContext());
    const file = produced?.res_id;
    const [record] = file
      ? await this.odoo.call<{ filename?: string }[]>('base.file.report', 'read', [[file], ['filename']])
      : [];
    if (!record?.filename) throw new Error('The server produced no file.');
    const segment = encodeURIComponent(record.filename);
    await this.openDocument(`/web/content/base.file.report/${file}/file/${segment}`, record.filename);
  }
}
