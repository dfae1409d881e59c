/*
 * Shows one row of the client list as a card. The list passes in the row and whether it stands
 * inside a group; the picture and the counters are computed from these inputs and follow them when
 * they change.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import type { ClientRow } from '@data/erp/clients.models';
import { CrmDataService } from '@data/erp/crm-data.service';
import { MailAddressComponent } from '@ui/basics/address-line/mail-address.component';
import { CardButtonComponent } from '@ui/records/card/card-button.component';
import { CardFactComponent } from '@ui/records/card/card-fact.component';
import { RecordCardComponent } from '@ui/records/card/record-card.component';
import { CARD_COUNTERS, countersOf, GROUP_CARD_COUNTERS } from '../partner-counters';

/** A customer or a vendor in a list, with the counters that aren't 0. */
@Component({
  selector: 'client-card',
  imports: [CardButtonComponent, CardFactComponent, MailAddressComponent, RecordCardComponent],
  templateUrl: './client-card.component.html',
})
export class ClientCardComponent {
  private readonly crm = inject(CrmDataService);

  readonly client = input.required<ClientRow>();
  readonly grouped = input(false);
  /**
   * Carries no value: the list knows which client the card stands for, and opens it.
   */
  readonly view = output();

  protected readonly picture = computed(() => this.crm.getClientImg(this.client().id));
  /**
   * `countersOf` turns a negative figure into a count of 0, so a customer with -20 invoiced shows
   * no such counter here.
   */
  protected readonly counters = computed(() =>
    countersOf(this.client(), this.grouped() ? GROUP_CARD_COUNTERS : CARD_COUNTERS).filter(({ count }) => count),
  );
}
