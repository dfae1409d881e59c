/*
 * Derives an organization's address line and picture from the one record that the host binds, and
 * hands the template a fixed table for the counts. The computed values follow the input, so a card
 * that gets another record shows that one's data. Clicks leave through opened, and the host
 * decides where they lead.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { lang } from '@data/directory/labels';
import { OrganizationsDataService } from '@data/directory/organizations-data.service';
import type { OrganizationCard } from '@data/directory/organizations.models';
import { addressLine } from '@ui/basics/address-line/address-line';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { LabelPipe } from '@ui/basics/filters/label.pipe';
import { NoFalsePipe } from '@ui/basics/filters/no-false.pipe';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { InsteadDirective } from '@ui/basics/picture/instead.directive';
import { SocialActionsComponent } from '../../actions/social-actions.component';
import { CardBodyDirective } from '../frame/card-body.directive';
import { type CardCounts, CardCountsComponent } from '../pieces/card-counts.component';
import { nameOf } from '../pieces/card-lines';
import { SessionListComponent } from '../pieces/session-list.component';

/** An organization in a list. */
@Component({
  selector: 'organization-card',
  imports: [
    CardBodyDirective,
    CardCountsComponent,
    DateMultiFormatPipe,
    IconComponent,
    InsteadDirective,
    LabelPipe,
    NoFalsePipe,
    SessionListComponent,
    SocialActionsComponent,
    TranslatePipe,
  ],
  templateUrl: './organization-card.component.html',
  styleUrls: ['../frame/card.css', './organization-card.component.css'],
  host: { role: 'article' },
})
export class OrganizationCardComponent {
  protected readonly lang = lang;
  /**
   * Private, unlike the members meant for the template: only the picture below uses it.
   */
  private readonly organizations = inject(OrganizationsDataService);

  readonly organization = input.required<OrganizationCard>();
  readonly opened = output();

  protected readonly nameOf = nameOf;
  protected readonly address = computed(() => addressLine(this.organization()));
  /**
   * The picture belongs to the partner behind the organization, so the organization's own id would
   * ask for another one. A partner_id that starts with 7 passes 7 on; a falsy partner_id is passed
   * on as it is.
   */
  protected readonly picture = computed(() => {
    const { partner_id } = this.organization();
    return this.organizations.getOrganizationsImg(partner_id && partner_id[0], 100, 100);
  });
  /**
   * A plain constant, since no label depends on an input. The order of the rows is the order on
   * screen, with members first, and each first element must be a field that card-counts has an
   * icon for.
   */
  protected readonly counts: CardCounts = [
    ['member_ids', 'MEMBER_TITLE', 'MESSENGE_CHANNEL_NEWMEMBERS_TITLE'],
    ['product_ids', 'SERVICES_ADD_LABEL_SERVICE', 'SERVICES_TITLE'],
    ['event_ids', 'EVENT_TITLE', 'ORGANIZATIONS_EVENTS'],
  ];
}
