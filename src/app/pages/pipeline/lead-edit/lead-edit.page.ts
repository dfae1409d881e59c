/*
 * Joins the shared lead fields to the record form and takes a new lead's starting values from the
 * server. The fields are used unchanged, so an edit to leadFields shows up here directly.
 */
import { Component, inject } from '@angular/core';
import { CrmDataService } from '@data/erp/crm-data.service';
import { type Lead, leadEditModel } from '@data/erp/pipeline.models';
import type { EditTable } from '@ui/records/record-edit/edit-table';
import { RecordEditComponent } from '@ui/records/record-edit/record-edit.component';
import { RecordEditPage } from '@ui/records/record-edit/record-edit.page';
import { leadFields } from '../lead-fields';

/** A new lead, or changes to one. */
@Component({
  selector: 'app-lead-edit',
  imports: [RecordEditComponent],
  template:
    '<record-edit editTitle="SALES_DASHBOARD_LEAD_EDIT" addTitle="SALES_DASHBOARD_LEAD_CREATE" [page]="this" />',
})
export class LeadEditPage extends RecordEditPage<Lead> {
  private readonly crm = inject(CrmDataService);

  protected override readonly table: EditTable<Lead> = {
    model: 'crm.lead',
    fields: leadEditModel,
    // The name comes after the spread and so replaces one that the server suggests.
    defaults: async () => ({ ...(await this.crm.getDefaultEditLead()), name: '' }),
    form: leadFields,
  };
}
