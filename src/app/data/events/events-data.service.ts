/*
 * Gives screens the events that people visit and carries their registrations to the server. Lists
 * go through the shared directory and banners through the shared pictures, while tickets and group
 * memberships are read from their models directly. A registration that succeeds is announced
 * through Changes, so that whoever listens there can follow it.
 */
import { inject, Injectable } from '@angular/core';
import { Changes } from '@core/server/changes';
import { OdooProvider } from '@core/server/odoo.provider';
import { UsersService } from '@core/session/users.service';
import { DateTool } from '@core/tools/date-tool';
import { USER_GROUP_EVENT_MANAGER } from '../../../config';
import { DirectoryProvider, type SocialListParams, type SocialListReply } from '../directory/directory.provider';
import type { UserMemberships } from '../directory/services-data.service';
import { readRecords } from '../erp/read-records';
import { SocialPictures } from '../social-pictures';
import { type EventTicket, eventTicketList } from './events.models';

/** Events that people visit: reading them, registering for them, and who may manage them. */
@Injectable({ providedIn: 'root' })
export class EventsDataService {
  private readonly odoo = inject(OdooProvider);
  private readonly changes = inject(Changes);
  private readonly users = inject(UsersService);
  private readonly directory = inject(DirectoryProvider);
  private readonly pictures = inject(SocialPictures);

  getListMyEvents<T>(params: SocialListParams): Promise<SocialListReply<T>> {
    return this.directory.read('/app/events', params);
  }

  /** Registers attendees, four fields each ("1-name", "1-email", "1-phone", "1-ticket_id"), every value as JSON. */
  async eventsRegistration(eventId: number, params: ReadonlyMap<string, unknown>): Promise<{ checkout?: boolean }> {
    // JSON keeps each value's type in the form body: the text Ana goes out with its quotes, the
    // number 3 without.
    const body = new URLSearchParams([...params].map(([key, value]) => [key, JSON.stringify(value)]));
    const address = `/app/event/${eventId}/registration/confirm`;
    const reply = await this.odoo.sendRequestNormal<{ checkout?: boolean }>(address, body);
    // Reached only when the server has answered: a failed request rejects above, and no change is
    // told.
    this.changes.tell('event.event', eventId);
    return reply;
  }

  getEventImg(id: number | false | undefined, width?: number, height?: number): string {
    return this.pictures.address('event.event', id, width, height, 'image_banner');
  }

  /** The events that aren't over. */
  eventFilterNexts<T extends { date_begin: string | false; date_end: string | false }>(events: readonly T[]): T[] {
    // The dates are compared as text. A missing date becomes the empty string, which no text sorts
    // before, so it never keeps an event by itself. An event that has begun stays through its end,
    // and one without an end stays until it begins.
    const now = DateTool.getThisDayUtc();
    return events.filter(({ date_begin, date_end }) => now < (date_begin || '') || now < (date_end || ''));
  }

  /** Resolves for event managers and rejects with false for everyone else. */
  async canEditEvent(): Promise<true> {
    // A failed read of the user becomes null and goes through the same group check, so the read's
    // own error doesn't reach the caller. The rejection value is a plain false, not an Error.
    const user = await this.users.getUser().catch(() => null);
    if (!this.users.belongsGroup(user, USER_GROUP_EVENT_MANAGER)) throw false;
    return true;
  }

  getTicketData(ids: readonly number[]): Promise<EventTicket[]> {
    // Every field of EventTicket but the id is named in eventTicketList, which keeps the promised
    // type true.
    return readRecords(this.odoo, 'event.event.ticket', ids, eventTicketList, { asAdmin: true });
  }

  /** The groups that the signed-in user belongs to, with the rights that each role gives. */
  getListGenericGroupsAdmin(): Promise<UserMemberships<EventRole>[]> {
    const { uid } = this.odoo.getContext();
    // Nested: each membership brings its group, and its role opened up into the two fields that
    // EventRole needs.
    const fields = [{ member_of_ids: ['generic_group_id', { role_id: ['group_ids', 'is_admin'] }] }];
    return this.odoo.call('res.users', 'read_jsonify', [[uid], fields], {});
  }
}

/**
 * Follows the role_id part of the fields requested in getListGenericGroupsAdmin, so the two change
 * together.
 */
interface EventRole {
  id: number;
  group_ids: number[];
  is_admin: boolean;
}
