/*
 * Lets members look for events in a calendar or in a list of cards, with one `EventFinder` holding
 * the choices and the records of both. A change of view, search or filter first updates the
 * signals and then calls `load`, which reads for the view that is showing. Coming back to the page
 * or hearing of a change renews that view instead of beginning anew. The view and the choices are
 * kept when the page is left and are put back before the first load.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { LoadingService } from '@core/dialogs/loading.service';
import { TranslatePipe, TranslateService } from '@core/i18n/translate';
import { keepAsLeft, onChange, onShowing } from '@core/navigation/page-life';
import { PROFILES } from '@data/directory/profile-addresses';
import { EventsDataService } from '@data/events/events-data.service';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { ReadFailureComponent } from '@ui/basics/info-box/read-failure.component';
import { TabPanelDirective } from '@ui/basics/tabs/tab-panel.directive';
import { TabRowComponent } from '@ui/basics/tabs/tab-row.component';
import { CalendarComponent } from '@ui/lists/calendar/calendar.component';
import { type CalendarMode, periodTitle, today } from '@ui/lists/calendar/days';
import { holdPlace } from '@ui/lists/hold-place';
import { PulledDirective } from '@ui/lists/refresher/pulled.directive';
import { SearchBoxComponent } from '@ui/lists/search-box/search-box.component';
import { CardPagesComponent } from '@ui/social/cards/frame/card-pages.component';
import { EventItemListComponent } from '@ui/social/events/event-item-list.component';
import { injectOwnPartner } from '@ui/social/events/own-partner';
import { type EventChoices, EventFinder } from './event-finder';
import { EventListToolbarComponent } from './event-list-toolbar.component';
import { ATTENDING, groupbyList, orderbyList, UPCOMING } from './event-options';

type Segment = 'calendar' | 'list';

/** Where members find events: in a calendar or as cards, under the same search and filters. */
@Component({
  selector: 'app-my-event-list',
  imports: [
    CalendarComponent,
    CardPagesComponent,
    EventItemListComponent,
    EventListToolbarComponent,
    IonContent,
    IonRefresher,
    IonRefresherContent,
    PageHeaderComponent,
    PulledDirective,
    ReadFailureComponent,
    RouterLink,
    SearchBoxComponent,
    TabPanelDirective,
    TabRowComponent,
    TranslatePipe,
  ],
  templateUrl: './my-event-list.page.html',
  styleUrl: './my-event-list.page.css',
})
export class MyEventListPage {
  private readonly router = inject(Router);
  private readonly loading = inject(LoadingService);
  private readonly language = inject(TranslateService).currentLang;
  private readonly partner = injectOwnPartner();

  private readonly content = viewChild(IonContent);

  protected readonly segments = [
    ['calendar', 'EVENT_CALENDAR_TITLE'],
    ['list', 'EVENTS_TITLE'],
  ] as const;
  protected readonly modes = [
    ['month', 'EVENT_CALENDAR_MONTH'],
    ['week', 'EVENT_CALENDAR_WEEK'],
  ] as const;
  protected readonly orderbyList = orderbyList;
  protected readonly groupbyList = groupbyList;

  /**
   * `partner` has to be declared above, since fields are set up in order. The finder gets the
   * function and not its value, so its date options follow a partner that becomes known later.
   */
  protected readonly finder = new EventFinder(inject(EventsDataService), this.partner);
  protected readonly segment = signal<Segment>('calendar');
  protected readonly mode = signal<CalendarMode>('month');
  protected readonly day = signal(today());

  protected readonly showList = computed(() => this.segment() === 'list');
  protected readonly viewTitle = computed(() => periodTitle(this.day(), this.mode(), this.language()));
  /**
   * This asks for the date option in force and not for the chosen number. If attending was chosen
   * but isn't offered without a partner, the finder falls back to another option and this is
   * false.
   */
  protected readonly isAttending = computed(() => this.finder.date().value === ATTENDING);

  /** The calendar has no rows. */
  private readonly held = holdPlace('[data-rows], [role=article]', () => (this.showList() ? [this.finder] : []));

  constructor() {
    const left = keepAsLeft('events', () => ({ segment: this.segment(), choices: this.finder.choices() }));
    // On the first opening, the kept view and choices must be set before `load`, which reads them.
    // On a later showing they are still in place, so the data is merely renewed.
    onShowing((opened) => {
      if (!opened) return this.comeBack();
      const { segment, choices } = left() ?? {};
      if (segment) this.segment.set(segment);
      if (choices) this.finder.choices.set(choices);
      void this.load();
    });
    // The finder decides which changes concern it; those renew the view that is showing.
    onChange(
      (change) => this.finder.hears(change),
      async () => this.comeBack(),
    );
  }

  protected show(segment: Segment): void {
    // A tap on the view that already shows must not throw away its data and its place.
    if (segment === this.segment()) return;
    this.segment.set(segment);
    // The cards and the calendar hold their own data, so the other view is read when it is
    // switched to.
    void this.load();
  }

  protected choose(change: Partial<EventChoices>): void {
    // Only the named choices change. A key given as undefined overwrites too, so { country:
    // undefined } takes the country filter away.
    const choices = { ...this.finder.choices(), ...change };
    this.finder.choices.set(choices);
    void this.load();
  }

  protected toggleAttending(): void {
    // Switching off leads to UPCOMING, whichever date option was in force before. Without a
    // partner the user's own events can't be asked for, so an error shows instead.
    if (this.partner()) this.choose({ date: this.isAttending() ? UPCOMING : ATTENDING });
    else this.loading.showError();
  }

  protected openEvent(id: number): void {
    void this.router.navigateByUrl(PROFILES.event + id);
  }

  /** Begins anew: what was shown belongs to another choice. */
  protected async load(): Promise<void> {
    void this.content()?.scrollToTop();
    // The list takes a place kept by `holdPlace`, which `held` finds only while the cards are
    // showing.
    if (this.showList()) return this.finder.load(this.held()[0]);
    const reading = this.finder.loadCalendar();
    // The read has already begun either way. With a search text it is awaited without
    // `LoadingService`; otherwise that service accompanies it.
    await (this.finder.choices().text ? reading : this.loading.during(reading));
  }

  private comeBack(): void {
    // A failure here is only logged, since the user asked for nothing. The calendar needs no
    // handler for one while it holds events, as `renewCalendar` then falls back to them.
    if (this.showList()) this.finder.reload().catch((error) => console.error(error));
    else void this.finder.renewCalendar();
  }
}
