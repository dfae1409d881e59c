import type { CallButtonParams } from '../server/types';
import { ArrayTool } from './array-tool';

/** What these tools need of the server. */
export interface RequestSender {
  sendRequest(path: string, params: object): Promise<unknown>;
}

export interface PlainCaller {
  callPlain(model: string, method: string, args: unknown[]): Promise<unknown>;
}

/** Values of a create or write call, by field name. */
export type FieldValues = Record<string, unknown>;

/** The server's chats, as the reply of its messaging start gives them. */
export type ChannelSlots = Record<
  'channel_direct_message' | 'channel_channel' | 'channel_private_group',
  readonly { message_unread_counter?: number }[]
>;

const isIdList = (value: unknown) => Array.isArray(value) && value.every((id) => typeof id === 'number');

/** A number and its text are the same, and so is all that is empty; 0 is a value. */
const textOf = (value: unknown) => JSON.stringify(typeof value === 'number' ? String(value) : value || false);

/** Prepares what an edit screen holds for the server, and makes calls that carry no session context. */
export class OdooTool {
  /** A copy without the fields that the server left empty. */
  static objectRemoveFalse<T extends object>(record: T): { [K in keyof T]?: Exclude<T[K], false> } {
    return Object.fromEntries(Object.entries(record).filter(([, value]) => value !== false)) as {
      [K in keyof T]?: Exclude<T[K], false>;
    };
  }

  /** Values for a create: a list of ids replaces what its relation holds, and the named fields become numbers. */
  static savePreparateData(data: object, numberToValues: readonly string[] = []): FieldValues {
    const { syncdate: _, ...values } = data as FieldValues;
    for (const [field, value] of Object.entries(values)) {
      if (isIdList(value)) values[field] = ArrayTool.prepareArrayIds4Remplace(value);
    }
    for (const field of numberToValues) values[field] = Number(values[field]);
    return values;
  }

  /** Values for a write: the id and what differs from the record as it was read. */
  static updatePreparateData(old: object | null | undefined, update: object): FieldValues {
    const { ids: _, ...values } = update as FieldValues;
    const isDue = ([field, value]: [string, unknown]) =>
      !old || field === 'id' || textOf(value) !== textOf((old as FieldValues)[field]);
    return OdooTool.savePreparateData(Object.fromEntries(Object.entries(values).filter(isDue)));
  }

  /** Calls a model's method. */
  static getMethod(server: PlainCaller, model: string, method: string, args: unknown[]): Promise<unknown> {
    return server.callPlain(model, method, args);
  }

  static callButton(server: RequestSender, params: CallButtonParams): Promise<unknown> {
    return server.sendRequest('/web/dataset/call_button', params);
  }

  /** The number of chats with unread messages, however many each has. */
  static countUnreadChat(slots: ChannelSlots): number {
    const chats = [slots.channel_direct_message, slots.channel_channel, slots.channel_private_group].flat();
    return chats.filter((chat) => (chat.message_unread_counter ?? 0) > 0).length;
  }
}
