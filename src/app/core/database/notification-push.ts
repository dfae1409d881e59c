import { db } from './database';

/** A push notice kept on the device. */
export class NotificationPush {
  id?: number;
  /** 0 unread, 1 read. */
  read: 0 | 1 = 0;

  constructor(
    public title: string,
    public body: string,
    public type: string,
    public idevent: string,
    public date: string,
  ) {}

  async save(): Promise<number> {
    return (await db()).notificationPush.add(this);
  }

  async delete(): Promise<void> {
    await (await db()).notificationPush.delete(this.id!);
  }

  async markRead(): Promise<void> {
    this.read = 1;
    await (await db()).notificationPush.update(this.id!, { read: 1 });
  }

  /** Every notice, newest first. */
  static async all(): Promise<NotificationPush[]> {
    return (await (await db()).notificationPush.all()).reverse();
  }

  /** @public For a count of these notices. */
  static async countUnread(): Promise<number> {
    return (await (await db()).notificationPush.all({ read: 0 })).length;
  }

  /** @public For a list of notices that can be read at once. */
  static async markAllRead(): Promise<1> {
    const unread = await (await db()).notificationPush.all({ read: 0 });
    for (const notice of unread) void notice.markRead();
    return 1;
  }

  /** @public For a list of notices that can be emptied. */
  static async deleteAll(): Promise<void> {
    await (await db()).notificationPush.clear();
  }
}
