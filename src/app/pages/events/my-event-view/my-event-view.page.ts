/*
 * Shows one event and leads through its reservation in two sheets, the first for the tickets and
 * the second for the attendees. Reading the record is left to the profile page it extends, which
 * gets the model and the read function through the table. The ticket sheet's answer decides
 * whether the attendee sheet opens at all, and is passed on to it.
 */
import { Component, effect, inject, viewChild } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { Clock } from '@core/tools/clock';
import { oneRecord } from '@data/directory/directory.provider';
import { SocialActionsService } from '@data/directory/social-actions.service';
import { EventsDataService } from '@data/events/events-data.service';
import { eventViewModel, type SocialEventView } from '@data/events/events.models';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { ReadFailureComponent } from '@ui/basics/info-box/read-failure.component';
import { SheetService } from '@ui/basics/sheet/sheet.service';
import { ViewPagerComponent } from '@ui/records/record-view/view-pager.component';
import { EventAttendanceComponent } from '@ui/social/events/event-attendance.component';
import { EventHeadComponent } from '@ui/social/events/event-head.component';
import { EventRibbonComponent } from '@ui/social/events/event-ribbon.component';
import { EventTicketsComponent } from '@ui/social/events/event-tickets.component';
import { injectOwnPartner } from '@ui/social/events/own-partner';
import type { ProfileTable } from '@ui/social/profile/profile-table';
import { ProfilePage } from '@ui/social/profile/profile.page';
import { ShareMenu } from '@ui/social/share/share-menu';
import { EventInfoComponent } from './event-info.component';
import type { ChosenTicket } from './reservation';

/**
 * Both sheets are imported only when they are opened, so their code isn't loaded with the page.
 * This file therefore takes just a type from './reservation'; a static import of either sheet
 * would undo the split.
 */
const ticketSheet = () => import('./assist-reservation-modal.page').then((m) => m.AssistReservationModalPage);
const attendeeSheet = () => import('./asistentes-reservation-modal.page').then((m) => m.AsistentesReservationModalPage);

/** An event as members see it, and where they reserve their seats. */
@Component({
  selector: 'app-my-event-view',
  imports: [
    EventAttendanceComponent,
    EventHeadComponent,
    EventInfoComponent,
    EventRibbonComponent,
    EventTicketsComponent,
    IconComponent,
    IonContent,
    IonFooter,
    PageHeaderComponent,
    ReadFailureComponent,
    TranslatePipe,
    ViewPagerComponent,
  ],
  templateUrl: './my-event-view.page.html',
  styleUrl: './my-event-view.page.css',
})
export class MyEventViewPage extends ProfilePage<SocialEventView> {
  private readonly sheets = inject(SheetService);
  private readonly clock = inject(Clock);
  protected readonly events = inject(EventsDataService);
  protected readonly actions = inject(SocialActionsService);
  protected readonly shareMenu = inject(ShareMenu);
  protected readonly partner = injectOwnPartner();

  private readonly content = viewChild.required(IonContent);

  protected override readonly table: ProfileTable<SocialEventView> = {
    model: 'event.event',
    // The request asks for a list that is narrowed to one id, so the record is its first item, or
    // undefined when the list comes back empty.
    read: async (id) => (await this.events.getListMyEvents<SocialEventView>(oneRecord(id, eventViewModel))).items[0],
  };

  /**
   * The effect reads shownId and so runs again whenever that id changes. While there is no id,
   * nothing is scrolled.
   */
  constructor() {
    super();
    // Another event is read from its top.
    effect(() => this.view.shownId() && void this.content().scrollToTop());
  }

  /** Seats are reserved until the event ends; all else is the server's to refuse. */
  protected checkAssist({ date_end }: SocialEventView): boolean {
    // An event without an end takes no reservation, and the moment of the end itself still counts
    // as open.
    return !!date_end && this.clock.now() <= date_end;
  }

  /**
   * Runs the two sheets one after the other, since the second needs what the first one returns.
   */
  protected async onClick_Assist(event: SocialEventView): Promise<void> {
    const data = await this.sheets.open<ChosenTicket[] | false>(ticketSheet, { data: event });
    // The ticket sheet closes with false when no seat was chosen, and the attendee sheet is then
    // skipped. Otherwise it gets the chosen tickets and just the event's id, not the whole event.
    if (data) await this.sheets.open(attendeeSheet, { data, eventid: event.id });
  }
}
