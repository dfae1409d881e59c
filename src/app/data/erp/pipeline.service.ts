/*
 * Moves a lead or an opportunity through the pipeline by calls to the Odoo server, and fetches
 * what the forms around it need. Conversion and loss each go through a wizard: a record is created
 * first, and its id is then needed to press the button that does the work. Creates and writes of
 * these steps pass through saved, which turns an answer of false into a rejection, so that no
 * later call goes out. The service keeps no record between calls.
 */
import { inject, Injectable } from '@angular/core';
import { OdooProvider } from '@core/server/odoo.provider';
import { saved } from '@core/server/results';
import type { Domain, IdNamePair, Pair } from '@core/server/types';
import { OdooTool } from '@core/tools/odoo-tool';
import { names } from '../names';
import { activeRecord, callButton } from './button-call';
import { CrmDataService } from './crm-data.service';
import { onchange } from './onchange';
import type { Lead } from './pipeline.models';
import { readRecord } from './read-records';

/** What the server's rules for a changed customer look at. */
const CUSTOMER_FIELDS = names(`
  function partner_vat fax title partner_name phone mobile contact_name email_from partner_id next_activity_id
`);

type Contact = Partial<Pick<Lead, 'email_from' | 'phone'>>;

/**
 * Puts one value under every customer field: false makes an empty form, and '1' marks the fields
 * for Odoo's onchange.
 */
const eachCustomerField = <V>(value: V) => Object.fromEntries(CUSTOMER_FIELDS.map((field) => [field, value]));
/**
 * An empty pair gives undefined, so each caller chooses what stands for it: false in a domain, no
 * key at all in the context of the defaults.
 */
const idOf = (pair: Pair) => (pair ? pair[0] : undefined);

/** The way of a lead: into an opportunity, through the stages, to won or lost. Each step rejects when it fails. */
@Injectable({ providedIn: 'root' })
export class PipelineService {
  private readonly odoo = inject(OdooProvider);
  private readonly crm = inject(CrmDataService);

  /**
   * The defaults for this lead become a wizard record, and its button converts the lead. If the
   * create is refused or answers false, the button isn't pressed.
   */
  async convert(lead: number): Promise<void> {
    const values = await this.crm.getCRMLEAD_default_get(lead);
    const wizard = await saved(this.crm.getCRMLEAD_create(lead, values));
    await this.crm.getCRMLEAD_callButton(lead, wizard);
  }

  /** The e-mail and the phone that a customer brings to an opportunity, 0 for a new one. What it lacks is left out. */
  async contactOf(partner_id: Pair, opportunity: number): Promise<Contact> {
    // Plays the choice of a customer on an otherwise empty form. The partner must come after the
    // spread, or its false would overwrite it; an opportunity of 0 is sent as false, since no
    // record has that id.
    const changed = await onchange<Contact>(this.odoo, {
      model: 'crm.lead',
      id: opportunity || false,
      field: 'partner_id',
      values: { ...eachCustomerField(false), partner_id },
      spec: eachCustomerField('1' as const),
    });
    // Spreading false or an empty string adds no key: { email_from: false, phone: '5' } gives {
    // phone: '5' }. A reply without values gives an empty object.
    const { email_from, phone } = changed ?? {};
    return { ...(email_from && { email_from }), ...(phone && { phone }) };
  }

  /** Its present stage, those of its team and those of all teams. */
  async stagesFor({ stage_id, team_id }: Pick<Lead, 'stage_id' | 'team_id'>): Promise<IdNamePair[]> {
    const { uid, lang } = this.odoo.getContext();
    // Each '|' joins the two terms after it, so the three tests are alternatives. For stage 5 of
    // team 2 they mean: id 5, or team 2, or no team.
    const domain: Domain = [
      '|',
      ['id', '=', idOf(stage_id) ?? false],
      '|',
      ['team_id', '=', idOf(team_id) ?? false],
      ['team_id', '=', false],
    ];
    const { records } = await this.odoo.sendRequest<{ records: { id: number; display_name: string }[] }>(
      '/web/dataset/search_read',
      {
        model: 'crm.stage',
        domain,
        fields: ['id', 'display_name'],
        limit: false,
        offset: 0,
        sort: '',
        context: { uid, lang },
      },
    );
    return records.map(({ id, display_name }) => [id, display_name]);
  }

  async changeStage(opportunity: number, stage: number): Promise<void> {
    await saved(this.odoo.objectupdate('crm.lead', opportunity, { stage_id: stage }));
  }

  async markWon(opportunity: number): Promise<void> {
    await this.odoo.callCreate('crm.lead', 'action_set_won', [[opportunity]]);
  }

  async markLost(opportunity: number, reason?: number): Promise<void> {
    const { uid, lang } = this.odoo.getContext();
    const context = {
      lang,
      tz: false,
      uid,
      for_quoted_leads: 0,
      default_lead_id: opportunity,
      ...activeRecord('crm.lead', opportunity),
      search_disable_custom_filters: true,
    };
    // The context goes with the creation and again with the button, so both calls name the same
    // opportunity. Without a reason the key is undefined and doesn't reach the server.
    const wizard = await saved(
      this.odoo.callCreate<number>('crm.lead.lost', 'create', [{ lost_reason_id: reason }], { context }),
    );
    // This answer doesn't pass through saved, because a button that answers false has still done
    // its work.
    await callButton(this.odoo, 'crm.lead.lost', 'action_lost_reason_apply', wizard, context);
  }

  /** What the form of a quotation for an opportunity starts with. */
  async quotationFor(opportunity: number): Promise<object> {
    const lead = await readRecord<Pick<Lead, 'partner_id' | 'team_id'>>(this.odoo, 'crm.lead', opportunity, [
      'partner_id',
      'team_id',
    ]);
    if (!lead) throw new Error('The opportunity is gone.');
    const { partner_id, team_id } = lead;
    const values = await this.crm.getCRMOPPORTUNITY_default_get(opportunity, idOf(partner_id), idOf(team_id));
    // The order counts: false defaults are dropped first, then the opportunity's customer replaces
    // the server's, even by false. So { state: 'draft', partner_id: 99 } without a customer
    // becomes { state: 'draft', partner_id: false, order_line: [] }.
    return { ...OdooTool.objectRemoveFalse(values), partner_id, order_line: [] };
  }
}
