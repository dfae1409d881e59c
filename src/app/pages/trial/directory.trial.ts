/*
 * Lets one page switch between six directory lists and try their search, orders, specializations,
 * paging, votes and follows. Each kind joins a `DirectoryList` with the names that the social
 * actions and the picture addresses need. `shown` holds the selected kind and `list` is derived
 * from it, so one signal turns the whole template over. Reloading, choosing and paging all hand
 * their promise to `tell`, which writes a failure into the page. The page itself asks for rows
 * only after a click or a choice.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { BusinessDataService } from '@data/directory/business-data.service';
import { DirectoryList } from '@data/directory/directory-list';
import { communityOrders, directoryOrders, serviceOrders } from '@data/directory/directory-orders';
import { GroupsDataService } from '@data/directory/groups-data.service';
import { MembersDataService } from '@data/directory/members-data.service';
import { businessListModel } from '@data/directory/business.models';
import { groupsListModel } from '@data/directory/groups.models';
import { membersListModel } from '@data/directory/members.models';
import { organizationListModel } from '@data/directory/organizations.models';
import { servicesListModel } from '@data/directory/services.models';
import { OrganizationsDataService } from '@data/directory/organizations-data.service';
import type { Named } from '@data/directory/records';
import { ServicesDataService } from '@data/directory/services-data.service';
import { type SocialKind, type SocialRecord, SocialActionsService } from '@data/directory/social-actions.service';
import { SocialPictures } from '@data/social-pictures';
import { VantorDataService } from '@data/directory/vantor-data.service';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { ListToolbarComponent } from '@ui/lists/list-toolbar/list-toolbar.component';

/**
 * A row is shown by its name and handed to the social service for counters, votes and follows, so
 * it has to satisfy both types.
 */
type Row = Named & SocialRecord;

/**
 * `actions` goes to votes and follows, `pictures` to the image addresses. They are kept apart
 * because the words differ: members use `member` for the one and `res.users` for the other.
 */
interface Kind {
  name: string;
  actions: SocialKind;
  pictures: string;
  list: DirectoryList<Row>;
}

/**
 * Spread first into a table, so a later key wins: services replace `orders` with `serviceOrders`
 * and keep the step of 10.
 */
const usual = { step: 10, orders: directoryOrders };

/**
 * Creates the `DirectoryList` once for each kind, so going back to a kind finds the same list
 * object again.
 */
function kind(name: string, actions: SocialKind, pictures: string, table: DirectoryList<Row>['table']): Kind {
  return { name, actions, pictures, list: new DirectoryList(table) };
}

/** The six lists of the directory as plain rows, with their search, orders, votes and follows. */
@Component({
  selector: 'app-directory-trial',
  imports: [IonContent, ListToolbarComponent, PageHeaderComponent],
  template: `
    <app-page-header title="Directory" start="none" />
    <ion-content>
      <div class="bar">
        @for (kind of kinds; track kind.name) {
          <button type="button" class="button small quiet" (click)="show(kind)">{{ kind.name }}</button>
        }
        <input aria-label="Search" #text (change)="choose({ text: text.value })" />
      </div>
      <list-toolbar
        orderMultiple
        [orderbyList]="list().table.orders"
        [orderbyValue]="list().choices().orders"
        specializationShow
        [specializationValue]="list().choices().specializations"
        (ChangeListOrder)="choose({ orders: $event })"
        (ChangeListSpecialization)="choose({ specializations: $event })"
      />
      <p id="state">{{ list().state() }}: {{ list().records().length }} / {{ list().total() }}</p>
      <p id="failure">{{ failure() }}</p>
      <ul>
        @for (row of list().records(); track row.id) {
          @let counters = social.counters(row);
          <li>
            <img class="avatar" alt="" [src]="pictures.address(shown().pictures, row.id, 80, 80)" />
            <b>{{ row.display_name }}</b>
            <button type="button" class="button small quiet like" (click)="social.vote(shown().actions, row, 'like')">
              {{ counters.liked ? '♥' : '♡' }} {{ counters.likes }}
            </button>
            <button type="button" class="button small quiet follow" (click)="social.follow(shown().actions, row)">
              {{ counters.followed ? '★' : '☆' }} {{ counters.followers }}
            </button>
          </li>
        }
      </ul>
      @if (list().hasMore()) {
        <button type="button" class="button wide" id="more" (click)="tell(list().next())">More</button>
      }
    </ion-content>
  `,
  styles: `
    .bar,
    li {
      display: flex;
      flex-wrap: wrap;
      gap: var(--vq-space-2);
      align-items: center;
      padding: var(--vq-space-2) var(--vq-space-4);
    }
    b {
      flex: 1;
    }
    p {
      padding-inline: var(--vq-space-4);
    }
  `,
})
export class DirectoryTrialPage {
  protected readonly social = inject(SocialActionsService);
  protected readonly pictures = inject(SocialPictures);
  private readonly businesses = inject(BusinessDataService);
  private readonly organizations = inject(OrganizationsDataService);
  private readonly groups = inject(GroupsDataService);
  private readonly members = inject(MembersDataService);
  private readonly services = inject(ServicesDataService);
  private readonly partners = inject(VantorDataService);

  /**
   * `kind.name` is the track key of the buttons in the template, so names have to stay unique.
   */
  protected readonly kinds: Kind[] = [
    kind('businesses', 'group', 'generic.group', {
      ...usual,
      // The arrow looks up the service at the time of the call and calls the method on it, so
      // `getBusiness` keeps its own `this`.
      read: (request) => this.businesses.getBusiness(request),
      fields: businessListModel,
    }),
    kind('organizations', 'group', 'generic.group', {
      ...usual,
      read: (request) => this.organizations.getOrganizations(request),
      fields: organizationListModel,
    }),
    kind('groups', 'group', 'generic.group', {
      ...usual,
      read: (request) => this.groups.getGroups(request),
      fields: groupsListModel,
    }),
    kind('members', 'member', 'res.users', {
      ...usual,
      read: (request) => this.members.getMembers(request),
      fields: membersListModel,
    }),
    kind('services', 'service', 'product.template', {
      ...usual,
      read: (request) => this.services.getServices(request),
      fields: servicesListModel,
      orders: serviceOrders,
      prefix: 'generic_group_id',
    }),
    kind('community', 'partner', 'res.partner', {
      // Community passes `readPartners` where the other kinds pass `read`, and it leaves out
      // `usual`, so it has to name its own step and orders. Its fields are written out here, with
      // a nested entry that asks for the `id` of `member_of_ids` below `user_ids`.
      readPartners: (request) => this.partners.getCommunitys(request),
      fields: [
        'id',
        'follow_me',
        'follow_me_count',
        'display_name',
        'views',
        { user_ids: [{ member_of_ids: ['id'] }] },
      ],
      step: 15,
      orders: communityOrders,
    }),
  ];
  /**
   * Fields are initialised from top to bottom, so this has to stay below `kinds`. The `!` holds
   * because the array literal above is not empty; the page starts with businesses.
   */
  protected readonly shown = signal(this.kinds[0]!);
  /**
   * Follows `shown`, so the template and `choose` reach the list of the kind selected at that
   * moment.
   */
  protected readonly list = computed(() => this.shown().list);
  protected readonly failure = signal('');

  /**
   * Selects first and reloads second, so the state line already belongs to the new list while it
   * reads. A click on the kind already shown leaves the signal unchanged but still reloads.
   */
  protected show(kind: Kind): void {
    this.shown.set(kind);
    this.tell(kind.list.reload());
  }

  /**
   * Passes on just the part that changed: `{ text }` from the search field, `{ orders }` or `{
   * specializations }` from the toolbar. The type is taken from `DirectoryList.choose`, so the two
   * stay in step.
   */
  protected choose(choices: Parameters<DirectoryList<Row>['choose']>[0]): void {
    this.tell(this.list().choose(choices));
  }

  /**
   * Clears the previous failure at once, then handles a rejection itself, so callers need not wait
   * or catch. `||` rather than `??` makes an empty message show as `failed` too.
   */
  protected tell(reading: Promise<void>): void {
    this.failure.set('');
    reading.catch((error: { message?: string }) => this.failure.set(error.message || 'failed'));
  }
}
