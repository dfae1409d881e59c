/*
 * Edits a ticket through a table that describes its form. Several choices depend on what the form
 * holds at that moment: their searches receive its values and the user's company, so the
 * responsible follows the team, and clients and projects are narrowed by company. A new ticket
 * starts from the service's defaults, which `newTicket` completes.
 */
import { Component, inject, input } from '@angular/core';
import { idOf, type Scoped } from '@core/navigation/scope';
import type { DomainTerm } from '@core/server/types';
import { HelpdeskDataService } from '@data/helpdesk/helpdesk-data.service';
import { type Ticket, ticketEditModel } from '@data/helpdesk/helpdesk.models';
import { type Asker, everyName } from '@ui/forms/form/form-fields';
import type { EditTable } from '@ui/records/record-edit/edit-table';
import { RecordEditComponent } from '@ui/records/record-edit/record-edit.component';
import { RecordEditPage } from '@ui/records/record-edit/record-edit.page';

/** Of the ticket's company, or else of the user's. */
const ofCompany = ({ values, company }: Asker<Ticket>): DomainTerm => [
  'company_id',
  '=',
  values.company_id ? values.company_id[0] : company,
];

/**
 * Finds customers that have neither a parent nor a user: in an Odoo domain, false stands for an
 * empty field, so contacts within a company and people with a login do not appear. If the form
 * names company 3, the first term asks for 3; if it names none and the user belongs to company 1,
 * it asks for 1.
 */
const clients = (asker: Asker<Ticket>) => ({
  ...everyName([ofCompany(asker), ['customer', '=', true], ['parent_id', '=', false], ['user_ids', '=', false]]),
  context: { default_customer: 1, default_supplier: 0, search_default_customer: 1 },
});

/** The team's members; without a team, those who are in none. */
const responsibles = ({ values: { team_id } }: Asker<Ticket>) =>
  everyName([['helpdesk_team_ids', '=', team_id ? [team_id[0]] : false]]);

/** A new ticket, or changes to one. */
@Component({
  selector: 'app-ticket-edit',
  imports: [RecordEditComponent],
  template: `<record-edit editTitle="HELPDESK_TICKET_EDIT_TITLE" addTitle="HELPDESK_TICKET_ADD_TITLE" [page]="this" />`,
})
export class TicketEditPage extends RecordEditPage<Ticket> implements Scoped<'/app/helpdesks/ticket-add'> {
  /**
   * Filled from the scope that the ticket list hands over, so the name has to match the key in its
   * `handOver`.
   */
  readonly helpdesk_id = input(undefined, { transform: idOf });

  private readonly helpdesk = inject(HelpdeskDataService);

  /**
   * `follows` names the field whose value a search reads: the team for the responsible, the
   * company for the client. With team 5 the responsible's search asks for `helpdesk_team_ids`
   * equal to [5], without a team for false.
   */
  protected override readonly table: EditTable<Ticket> = {
    model: 'helpdesk.ticket',
    fields: ticketEditModel,
    defaults: () => this.newTicket(),
    form: {
      name: { kind: 'text', label: 'CRM_COMUN_NAME', required: true },
      team_id: { kind: 'one', label: 'HELPDESK_TEAM', model: 'helpdesk.team', required: true },
      date: { kind: 'time', label: 'COMUN_DATE', format: 'YYYY-MM-DD' },
      user_id: {
        kind: 'one',
        label: 'HELPDESK_RESPONSIBLE',
        model: 'res.users',
        search: responsibles,
        follows: ['team_id'],
        keeps: true,
        silent: true,
      },
      priority_id: { kind: 'one', label: 'HELPDESK_PRIORITY', model: 'helpdesk.priority', recommended: true },
      ticket_type_id: { kind: 'one', label: 'HELPDESK_TICKET_TYPE', model: 'helpdesk.ticket.type' },
      description: { kind: 'html', label: 'PROJECT_DESCRIPTION', rows: 6 },
      tag_ids: { kind: 'several', label: 'HELPDESK_TAGS', model: 'helpdesk.tag' },
      company_id: { kind: 'one', label: 'MENU_LABEL_COMPANY', model: 'res.company' },
      partner_id: {
        kind: 'one',
        label: 'HELPDESK_CLIENT',
        model: 'res.partner',
        search: clients,
        follows: ['company_id'],
        keeps: true,
        needsUser: true,
      },
      send_client_notify: { kind: 'switch', label: 'HELPDESK_TICKET_SENDNOTIFY' },
      project_id: {
        kind: 'one',
        label: 'HELPDESK_TICKET_PROJECT',
        model: 'project.project',
        // Built when the field asks, so it uses the company that the form holds then.
        search: (asker) => everyName([ofCompany(asker)]),
        needsUser: true,
      },
      product_id: {
        kind: 'one',
        label: 'HELPDESK_TICKET_PRODUCT',
        model: 'product.product',
        // The values of the form play no part here: only products marked for sale are offered.
        search: () => everyName([['sale_ok', '=', true]]),
      },
    },
  };

  /** Added from a team's list, it starts with that team. */
  private async newTicket(): Promise<object> {
    const team_id = this.helpdesk_id();
    // Later spreads win, so the empty name and the team replace whatever the defaults bring. With
    // `helpdesk_id` 7 the result has `team_id` 7. Without an id the last spread adds nothing, and
    // a team among the defaults stays.
    return { ...(await this.helpdesk.getDefaultEditTicket()), name: '', ...(team_id && { team_id }) };
  }
}
