/*
 * Holds the parts that group profiles share: the head with the group's type as subtitle, the
 * coming events and the checks of what the user is. They work on the record that the inherited
 * view reads.
 */
import { computed, Directive, inject, type Signal } from '@angular/core';
import { injectTranslate } from '@core/i18n/inject-translate';
import type { GroupProfile } from '@data/directory/business.models';
import { GenericGroupDataService } from '@data/directory/generic-group-data.service';
import { dornaviGroupType } from '@data/directory/labels';
import { EventsDataService } from '@data/events/events-data.service';
import { injectGroupHead, type ProfileHead } from '@ui/social/profile/profile-head';
import { ProfilePage } from '@ui/social/profile/profile.page';

/** What the profiles of a business, an organization and a group share. */
@Directive()
export abstract class GroupProfilePage<T extends GroupProfile> extends ProfilePage<T> {
  private readonly groups = inject(GenericGroupDataService);
  private readonly events = inject(EventsDataService);
  private readonly translate = injectTranslate();
  protected readonly groupHead = injectGroupHead();

  /**
   * Before the first read, or without events, an empty list goes to the filter.
   */
  protected readonly nextEvents = computed(() => this.events.eventFilterNexts(this.view.data()?.event_ids || []));

  /**
   * The subtitle comes after the spread, so it wins over one from groupHead.
   */
  protected readonly head = (group: T): ProfileHead => ({
    ...this.groupHead(group),
    subtitle: dornaviGroupType(group.group_type, this.translate),
  });

  /** Asked after each read; call it after the table is there. */
  protected userIs(what: 'is_admin' | 'is_member'): Signal<boolean> {
    return this.view.check(({ id }) => this.groups.userIs(what, id));
  }
}
