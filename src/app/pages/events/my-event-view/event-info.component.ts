/*
 * Prepares an event's organizer and place for the template, and opens a search for its hashtag on
 * the social network. Organizer and place are computed from the event input, so they follow when
 * another event is passed in.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { UtilsService } from '@core/links/utils.service';
import { CommunityDataService } from '@data/directory/community-data.service';
import { firstOf } from '@data/directory/records';
import type { SocialEventView } from '@data/events/events.models';
import { addressLine } from '@ui/basics/address-line/address-line';
import { AddressLineComponent } from '@ui/basics/address-line/address-line.component';
import { MailAddressComponent } from '@ui/basics/address-line/mail-address.component';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { NoFalsePipe } from '@ui/basics/filters/no-false.pipe';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { InsteadDirective } from '@ui/basics/picture/instead.directive';
import { SectionHeadingComponent } from '@ui/social/profile/section-heading.component';
import { CONFIG_TWITTER_URL } from '../../../../config';

/** What an event is about, where and when it is, who organizes it, and its hashtag. */
@Component({
  selector: 'event-info',
  imports: [
    AddressLineComponent,
    DateMultiFormatPipe,
    IconComponent,
    InsteadDirective,
    MailAddressComponent,
    NoFalsePipe,
    SectionHeadingComponent,
    TranslatePipe,
  ],
  templateUrl: './event-info.component.html',
  styleUrl: './event-info.component.css',
})
export class EventInfoComponent {
  private readonly links = inject(UtilsService);
  protected readonly community = inject(CommunityDataService);

  readonly event = input.required<SocialEventView>();

  protected readonly organizer = computed(() => firstOf(this.event().organizer_id));
  /**
   * Undefined when there is no address, when the address is marked as hidden, or when addressLine
   * finds nothing to print. Only an explicit false hides it: an address that came without the
   * field visible_address is shown.
   */
  protected readonly place = computed(() => {
    const place = firstOf(this.event().address_id);
    return place && place.visible_address !== false && addressLine(place) ? place : undefined;
  });

  /**
   * The hash sign is encoded together with the tag, so "open day" is sent as "%23open%20day". Left
   * as it is, the sign would begin the URL's fragment and the search would get an empty query.
   */
  protected onClick_Twitter(hashtag: string): void {
    this.links.openLink_SocialNetworkLink(`${CONFIG_TWITTER_URL}/search?q=${encodeURIComponent(`#${hashtag}`)}`);
  }
}
