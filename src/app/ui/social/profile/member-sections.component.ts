/*
 * Reads and shows five lists that belong to one member. The fields below call section() once per
 * list, which creates a Loadable and an effect that fills it whenever the member input changes.
 * The template reads the value of each Loadable: an empty value shows loading, while any array,
 * even one without entries, counts as loaded. The lists share nothing but the member, so a slow or
 * failed one doesn't hold up the others.
 */
import { Component, effect, inject, input, untracked } from '@angular/core';
import { Loadable } from '@core/tools/loadable';
import { businessListModel, type GroupCard } from '@data/directory/business.models';
import type { NestedFieldSpec } from '@data/directory/field-spec';
import { groupsListModel } from '@data/directory/groups.models';
import { type MemberKind, MembersDataService } from '@data/directory/members-data.service';
import { type OrganizationCard, organizationListModel } from '@data/directory/organizations.models';
import { type Service, servicesListModel } from '@data/directory/services.models';
import { eventListModel, type SocialEvent } from '@data/events/events.models';
import { BusinessItemListComponent } from '../cards/business-item-list.component';
import { GroupsItemListComponent } from '../cards/groups-item-list.component';
import { OrganizationsItemListComponent } from '../cards/organizations-item-list.component';
import { ServicesItemListComponent } from '../cards/services-item-list.component';
import { EventItemListComponent } from '../events/event-item-list.component';
import { SectionHeadingComponent } from './section-heading.component';

/** A member's businesses, services, events, groups and organizations, each read on its own. */
@Component({
  selector: 'member-sections',
  imports: [
    BusinessItemListComponent,
    EventItemListComponent,
    GroupsItemListComponent,
    OrganizationsItemListComponent,
    SectionHeadingComponent,
    ServicesItemListComponent,
  ],
  template: `
    @let business = business_ids.value();
    <section-heading label="BUSINESS_MY_TITLE" />
    <business-item-list accordeon [itemsList]="business" [hasLoadList]="!!business" [showLoading]="!business" />

    @let services = services_ids.value();
    <section-heading label="SERVICES_TITLE" />
    <services-item-list accordeon [itemsList]="services" [hasLoadList]="!!services" [showLoading]="!services" />

    @let events = events_ids.value();
    <section-heading label="MENU_ITEM_EVENTS" />
    <event-item-list accordeon [itemsList]="events" [hasLoadList]="!!events" [showLoading]="!events" />

    @let groups = groups_ids.value();
    <section-heading label="GROUPS_MY_TITLE" />
    <groups-item-list accordeon [itemsList]="groups" [hasLoadList]="!!groups" [showLoading]="!groups" />

    @let clubs = organizations_ids.value();
    <section-heading label="ORGANIZATIONS_MY_TITLE" />
    <organizations-item-list accordeon [itemsList]="clubs" [hasLoadList]="!!clubs" [showLoading]="!clubs" />
  `,
  styles: ':host { display: block; }',
})
export class MemberSectionsComponent {
  private readonly members = inject(MembersDataService);

  /** The user's record. Each new one reads the sections again: those of the same user behind what is shown. */
  readonly member = input.required<{ id: number }>();

  /**
   * section() calls effect(), which needs an injection context, so it may be called only while the
   * component is being built, as in these field initialisers. The first argument is the
   * server-side kind, which needn't match the field's name: organizations are asked for as 'club',
   * businesses as 'company'.
   */
  protected readonly organizations_ids = this.section<OrganizationCard>('club', organizationListModel);
  protected readonly groups_ids = this.section<GroupCard>('group', groupsListModel);
  protected readonly business_ids = this.section<GroupCard>('company', businessListModel);
  protected readonly services_ids = this.section<Service>('services', servicesListModel);
  /**
   * The one list that comes under another key. That key names both the requested field and the
   * part of the reply that is read, so the two can't drift apart.
   */
  protected readonly events_ids = this.section<SocialEvent>('events', eventListModel, 'event_ids');

  /** One that fails looks empty. */
  private section<T>(kind: MemberKind, fields: NestedFieldSpec, key: 'items' | 'event_ids' = 'items') {
    const section = new Loadable<T[]>();
    // Ends in an array whatever happens: a reply without the key and a rejected request both give
    // []. The template depends on this, because an empty array is truthy and ends the loading
    // state, whereas undefined would leave it showing for good.
    const read = (member: number) =>
      this.members.getMembersDatasMore<T>(kind, { fields: { [key]: fields }, member }).then(
        (reply) => (reply[key] || []) as T[],
        () => [],
      );
    // Runs after construction, when the required input has been set; reading member() straight in
    // section() would throw.
    effect(() => {
      const { id } = this.member();
      // Only member() above should start a new read. Without untracked, any signal read inside
      // follow() would become a dependency too, and a change in the section's own state could set
      // off the request again.
      untracked(() => void section.follow(id, () => read(id)));
    });
    return section;
  }
}
