/*
 * Fills the home screen with six rows, each a HomeRow that runs its own query and holds the answer
 * in signals. Building the page starts a load, a sign-in may start another, and refresh() empties
 * rows before it reads again. All three go through loadData(), which starts the six reads
 * together, so a row can show before the others are in. The spinner is shared by the loads, and
 * the newest one alone may switch it off at its end.
 */
import { Component, inject, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@core/i18n/translate';
import { onSignIn } from '@core/session/on-sign-in';
import { DateTool } from '@core/tools/date-tool';
import { Newest } from '@core/tools/newest';
import { BusinessDataService } from '@data/directory/business-data.service';
import { businessListModel, type GroupCard } from '@data/directory/business.models';
import type { SocialListParams } from '@data/directory/directory.provider';
import type { NestedFieldSpec } from '@data/directory/field-spec';
import { GroupsDataService } from '@data/directory/groups-data.service';
import { groupsListModel } from '@data/directory/groups.models';
import { MembersDataService } from '@data/directory/members-data.service';
import { type Member, membersListModel } from '@data/directory/members.models';
import { OrganizationsDataService } from '@data/directory/organizations-data.service';
import { type OrganizationCard, organizationListModel } from '@data/directory/organizations.models';
import { ServicesDataService } from '@data/directory/services-data.service';
import { type Service, servicesListModel } from '@data/directory/services.models';
import { EventsDataService } from '@data/events/events-data.service';
import type { SocialEvent } from '@data/events/events.models';
import { myEventListModel } from '@data/events/my-events.models';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { HeaderButtonsComponent } from '@ui/basics/header/header-buttons.component';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { PulledDirective } from '@ui/lists/refresher/pulled.directive';
import { BusinessSlideListComponent } from '@ui/social/carousels/business-slide-list.component';
import { EventsSlideListComponent } from '@ui/social/carousels/events-slide-list.component';
import { GroupsSlideListComponent } from '@ui/social/carousels/groups-slide-list.component';
import { MembersSlideListComponent } from '@ui/social/carousels/members-slide-list.component';
import { OrganizationsSlideListComponent } from '@ui/social/carousels/organizations-slide-list.component';
import { ServicesSlideListComponent } from '@ui/social/carousels/services-slide-list.component';
import { PublishButtonComponent } from '../publish-button.component';
import { PUBLISH } from '../publish-links';
import { HomeRow } from './home-row';

/**
 * Asks for the five records with the most views. `pager` must stay among the fields:
 * HomeRow.load() drops a reply that has none, and takes the total from it.
 */
const mostViewed = (items: NestedFieldSpec): SocialListParams => ({
  fields: { items, pager: [] },
  sorting: 'views_desc',
  page: 1,
  step: 5,
});

/**
 * In an Odoo domain the leading '&' joins the two conditions after it: not cancelled, and ending
 * today or later. An event that began yesterday and ends tomorrow is therefore still shown. Being
 * a function, it works out the day at each read, so a screen left open past midnight asks with the
 * new date.
 */
const nextEvents = (): SocialListParams => ({
  search: ['&', ['state', '!=', 'cancel'], ['date_end', '>=', DateTool.getThisDayUtc()]],
  fields: { items: myEventListModel, pager: [] },
  sorting: 'date_begin',
  page: 1,
  step: 4,
});

/** The most viewed of each kind in the directory, and the next events; each row shows as its answer comes. */
@Component({
  selector: 'app-home',
  imports: [
    BusinessSlideListComponent,
    EventsSlideListComponent,
    GroupsSlideListComponent,
    HeaderButtonsComponent,
    IconComponent,
    IonContent,
    IonRefresher,
    IonRefresherContent,
    MembersSlideListComponent,
    OrganizationsSlideListComponent,
    PageHeaderComponent,
    PublishButtonComponent,
    PulledDirective,
    RouterLink,
    ServicesSlideListComponent,
    TranslatePipe,
  ],
  templateUrl: './home.page.html',
  styleUrl: './home.page.css',
})
export class HomePage {
  private readonly organizationsData = inject(OrganizationsDataService);
  private readonly groupsData = inject(GroupsDataService);
  private readonly membersData = inject(MembersDataService);
  private readonly servicesData = inject(ServicesDataService);
  private readonly eventsData = inject(EventsDataService);
  private readonly businessData = inject(BusinessDataService);

  /** In the order in which they are asked for. */
  protected readonly rows = {
    organizations: new HomeRow<OrganizationCard>(() =>
      this.organizationsData.getOrganizations(mostViewed(organizationListModel)),
    ),
    groups: new HomeRow<GroupCard>(() => this.groupsData.getGroups(mostViewed(groupsListModel))),
    members: new HomeRow<Member>(() => this.membersData.getMembers(mostViewed(membersListModel))),
    services: new HomeRow<Service>(() => this.servicesData.getServices(mostViewed(servicesListModel))),
    events: new HomeRow<SocialEvent>(() => this.eventsData.getListMyEvents(nextEvents())),
    business: new HomeRow<GroupCard>(() => this.businessData.getBusiness(mostViewed(businessListModel))),
  };
  /**
   * A template can't reach a constant of the module, so the page passes it on.
   */
  protected readonly publish = PUBLISH;
  protected readonly showSpinnerLoading = signal(false);
  /**
   * Orders the loads of the whole page. Each HomeRow has a counter of its own, which keeps a late
   * answer from overwriting a newer one.
   */
  private readonly loads = new Newest();

  constructor() {
    // The promise can go unawaited, as a row swallows its own failed read.
    void this.loadData();
    onSignIn(() => {
      // Loads again only when no load is showing the spinner and the businesses were never read. A
      // total of 0 is an answer too, hence the comparison with undefined. The business row is the
      // one to ask, since refresh() clears the totals of the others.
      if (!this.showSpinnerLoading() && this.rows.business.total() === undefined) void this.loadData();
    });
  }

  /** The businesses stay, so that the screen is never bare. */
  refresh(): Promise<void> {
    // A cleared row whose read then fails stays empty, whereas the business row keeps its earlier
    // records.
    for (const row of Object.values(this.rows)) if (row !== this.rows.business) row.clear();
    // The promise settles when the six reads have ended, so a caller can wait for it to end its
    // own sign of loading.
    return this.loadData(true);
  }

  private async loadData(hideSpinner = false): Promise<void> {
    // Taken before the first await, so that a load started during the wait makes this one
    // outdated.
    const isNewest = this.loads.start();
    this.showSpinnerLoading.set(!hideSpinner);
    // A failed read doesn't reject, so one bad row neither cuts the wait short nor holds back the
    // others.
    await Promise.all(Object.values(this.rows).map((row) => row.load()));
    // If a sign-in starts a load while a refresh is still running, the refresh ends without taking
    // away the newer load's spinner.
    if (isNewest()) this.showSpinnerLoading.set(false);
  }
}
