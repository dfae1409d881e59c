import { inject, Injectable } from '@angular/core';
import { OdooProvider } from '@core/server/odoo.provider';
import { ArrayTool } from '@core/tools/array-tool';
import { activeRecord, callButton } from './button-call';

const CONVERSION = 'crm.lead2opportunity.partner';
const CONVERSION_FIELDS = ['user_id', 'name', 'opportunity_ids', 'team_id', 'action', 'partner_id'];

/** What the sales screens share. */
@Injectable({ providedIn: 'root' })
export class CrmDataService {
  private readonly odoo = inject(OdooProvider);

  /** The server's values for turning a lead into an opportunity: the first of three steps. */
  getCRMLEAD_default_get(lead: number): Promise<Record<string, unknown>> {
    return this.odoo.call(CONVERSION, 'default_get', [CONVERSION_FIELDS], { context: conversionOf(lead) });
  }

  /** Makes the wizard record, whose id the last step needs. The server's proposal to merge leads isn't taken. */
  getCRMLEAD_create(lead: number, values: Record<string, unknown>): Promise<number> {
    const [replace] = [values['opportunity_ids']].flat(1) as unknown[];
    const ids = Array.isArray(replace) ? (replace[2] as unknown) : values['opportunity_ids'];
    const converted = { ...values, name: 'convert', opportunity_ids: ArrayTool.prepareArrayIds4Remplace(ids) };
    return this.odoo.call(CONVERSION, 'create', [converted], { context: conversionOf(lead) });
  }

  getCRMLEAD_callButton(lead: number, wizard: number): Promise<unknown> {
    const context = { ...activeRecord('crm.lead', lead), search_disable_custom_filters: true };
    return callButton(this.odoo, CONVERSION, 'action_apply', wizard, context);
  }
}

const conversionOf = (lead: number) => ({
  ...activeRecord('crm.lead', lead),
  needaction_menu_ref: 'crm.menu_crm_opportunities',
});
