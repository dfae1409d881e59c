/*
 * Builds the opportunity form from the lead's fields, with some altered and the next activity
 * added. A repeated key keeps its first place in an object, so partner_id stays where the lead
 * form has it. The three fields taken out beforehand can therefore move to the end. Choosing a
 * customer runs onChangePartner, whose result supplies the contact data.
 */
import { Component, inject } from '@angular/core';
import type { Pair } from '@core/server/types';
import { CrmDataService } from '@data/erp/crm-data.service';
import { type Opportunity, opportunityEditModel } from '@data/erp/pipeline.models';
import { PipelineService } from '@data/erp/pipeline.service';
import { everyName } from '@ui/forms/form/form-fields';
import type { EditTable } from '@ui/records/record-edit/edit-table';
import { RecordEditComponent } from '@ui/records/record-edit/record-edit.component';
import { RecordEditPage } from '@ui/records/record-edit/record-edit.page';
import { leadFields } from '../lead-fields';

/** These end the form, in another order than a lead's. */
const { date_deadline, tag_ids, description, ...firstFields } = leadFields;

/** A new opportunity, or changes to one. A chosen customer brings its e-mail and phone. */
@Component({
  selector: 'app-opportunity-edit',
  imports: [RecordEditComponent],
  template: `
    <record-edit
      editTitle="SALES_DASHBOARD_OPPORTUNITY_EDIT"
      addTitle="SALES_DASHBOARD_OPPORTUNITY_CREATE"
      [page]="this"
    />
  `,
})
export class OpportunityEditPage extends RecordEditPage<Opportunity> {
  private readonly crm = inject(CrmDataService);
  private readonly pipeline = inject(PipelineService);

  protected override readonly table: EditTable<Opportunity> = {
    model: 'crm.lead',
    fields: opportunityEditModel,
    defaults: async () => ({ ...(await this.crm.getDefaultEditOpportunity()), name: '' }),
    form: {
      ...firstFields,
      partner_id: {
        ...firstFields.partner_id,
        // Unlike the lead form's search, this one isn't limited to the user's company.
        search: () => everyName([['customer', '=', true]]),
        // An undefined customer is passed on as false, the server's form of an empty link.
        asks: ({ partner_id = false }) => this.onChangePartner(partner_id),
      },
      next_activity_id: {
        kind: 'one',
        label: 'CRM_COMUN_NEXTA',
        model: 'crm.activity',
        silent: true,
        search: () => everyName([['team_id', '=', false]]),
      },
      date_deadline: { ...date_deadline, required: true },
      tag_ids: { ...tag_ids, required: true },
      description,
    },
  };

  /**
   * Gives the values to fill in, or undefined after a failure, so that a failed lookup doesn't
   * reject and the form stays usable.
   */
  private async onChangePartner(customer: Pair): Promise<object | undefined> {
    try {
      return await this.pipeline.contactOf(customer, this.edit.id());
    } catch (failure) {
      // Reports a failure only while its customer is still the chosen one: if A is replaced by B
      // before A's lookup fails, nothing is shown. The pairs are compared by identity, so a copy
      // with the same id would not match.
      if (this.form.values()?.partner_id === customer) this.loading.showError(failure);
      return undefined;
    }
  }
}
