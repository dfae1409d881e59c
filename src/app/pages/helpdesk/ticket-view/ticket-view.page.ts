/*
 * Shows one helpdesk ticket: the table tells the inherited record view which model and fields to
 * read, how to title and badge the ticket, and which buttons to offer. Those buttons come from
 * TICKET_STEPS, and pressing one calls the step's server method with the ticket's id. Tags and the
 * product's template are separate reads, made from ids that the ticket holds.
 */
import { Component } from '@angular/core';
import type { IdNamePair, Pair } from '@core/server/types';
import { callButton } from '@data/erp/button-call';
import { readRecord, readRecords } from '@data/erp/read-records';
import { type Ticket, ticketTitle, ticketViewModel } from '@data/helpdesk/helpdesk.models';
import { TICKET_STEPS, ticketTone } from '@data/helpdesk/ticket-workflow';
import { LoadedComponent } from '@ui/basics/loaded/loaded.component';
import { type Tag, TagBadgesComponent } from '@ui/basics/tag-badges/tag-badges.component';
import { FieldRowComponent } from '@ui/records/field-row/field-row.component';
import { RecordTabDirective } from '@ui/records/record-view/record-tab.directive';
import { RecordViewComponent } from '@ui/records/record-view/record-view.component';
import { RecordViewPage } from '@ui/records/record-view/record-view.page';
import type { ViewTable } from '@ui/records/record-view/view-table';

/** One ticket with its messages, and the steps that its state allows. */
@Component({
  selector: 'app-ticket-view',
  imports: [FieldRowComponent, LoadedComponent, RecordTabDirective, RecordViewComponent, TagBadgesComponent],
  templateUrl: './ticket-view.page.html',
  styleUrl: '../../../../theme/erp/page-view.css',
})
export class TicketViewPage extends RecordViewPage<Ticket> {
  protected override readonly table: ViewTable<Ticket> = {
    model: 'helpdesk.ticket',
    fields: ticketViewModel,
    title: ticketTitle,
    // The stage wins over the state for code and text, while the tone follows the state in both
    // cases. Stage [4, 'Waiting'] with state 'open' gives code 4, text 'Waiting' and the tone of
    // 'open'; with neither text the result is false.
    badge: ({ stage_id, state }) => {
      const text = stage_id ? stage_id[1] : state;
      return !!text && { code: stage_id ? stage_id[0] : text, text, tone: ticketTone(state) };
    },
    hasMessages: true,
    editAddress: '/app/helpdesks/ticket-edit/',
    actions: TICKET_STEPS.map(({ label, when, method }) => ({
      label,
      when,
      // The id comes from the ticket passed in at the press, so the actions can be built once,
      // before a ticket is there.
      run: ({ id }) => callButton(this.odoo, 'helpdesk.ticket', method, id, { from_tickets: true }),
    })),
  };

  /**
   * The ticket holds only tag ids; name and colour need this second read.
   */
  protected readonly tags = this.view.related(({ tag_ids }) =>
    readRecords<Tag>(this.odoo, 'helpdesk.tag', tag_ids, ['display_name', 'color']),
  );

  /**
   * Takes the id out of the pair and drops the name. The address is built in leave, from the
   * template id that run resolves to.
   */
  protected onClick_Product([variant]: IdNamePair): void {
    void this.view.act({
      run: () => this.templateOf(variant),
      leave: (template: number) => this.router.navigateByUrl(`/app/purchases/product-view/${template}`),
    });
  }

  /** A ticket names a variant, and the product's screen shows templates: there the same id is another product. */
  private async templateOf(id: number): Promise<number> {
    // Variant 31 with product_tmpl_id [12, 'Desk'] leads to product-view/12. A missing record and
    // an empty relation both throw, so no address is built without an id.
    const variant = await readRecord<{ product_tmpl_id: Pair }>(this.odoo, 'product.product', id, ['product_tmpl_id']);
    if (!variant?.product_tmpl_id) throw new Error('The product is gone.');
    return variant.product_tmpl_id[0];
  }
}
