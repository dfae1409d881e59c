import type { CallButtonParams } from '../server/types';
import { ArrayTool } from './array-tool';

/** What these tools need of the server. */
export interface RequestSender {
  sendRequest(path: string, params: object): Promise<unknown>;
}

/** Values of a create or write call, by field name. */
export type FieldValues = Record<string, unknown>;

/** The server's chats, as the reply of its messaging start gives them. */
export type ChannelSlots = Record<
  'channel_direct_message' | 'channel_channel' | 'channel_private_group',
  readonly { message_unread_counter?: number }[]
>;

/** Prepares what an edit screen holds for the server, and makes calls that carry no session context. */
export class OdooTool {
  /** A copy without the fields that the server left empty. */
  static objectRemoveFalse<T extends object>(record: T): { [K in keyof T]?: Exclude<T[K], false> } {
    return Object.fromEntries(Object.entries(record).filter(([, value]) => value !== false)) as {
      [K in keyof T]?: Exclude<T[K], false>;
    };
  }

  /** Values for a create: lists of ids replace what the relation holds, the named fields become numbers. */
  static savePreparateData(data: object, numberToValues: readonly string[] = []): FieldValues {
    const result: FieldValues = {};
    for (const [field, value] of Object.entries(data)) {
      result[field] = Array.isArray(value) ? ArrayTool.prepareArrayIds4Remplace(value) : value;
    }
    for (const field of numberToValues) result[field] = Number(result[field]);
    if (result['syncdate']) delete result['syncdate'];
    return result;
  }

  /**
   * Values for a write: the id and what differs from the record as it was read. A number and its text are the same,
   * and so are false, 0 and an empty text; a list is changed when its text is.
   */
  static updatePreparateData(old: object | null | undefined, update: object): FieldValues {
    const result = JSON.parse(JSON.stringify(update)) as FieldValues;
    if (old) {
      for (const [field, value] of Object.entries(update)) {
        const before = (old as FieldValues)[field];
        if (Array.isArray(value) && before != null) {
          if (String(value) === String(before)) delete result[field];
          else result[field] = ArrayTool.prepareArrayIds4Remplace(value);
        } else if (field !== 'id' && value == before) {
          delete result[field];
        }
      }
    }
    for (const field of ['ids', 'syncdate']) if (result[field]) delete result[field];
    return result;
  }

  /** Calls a model's method. */
  static getMethod(server: RequestSender, model: string, method: string, args: unknown[]): Promise<unknown> {
    return server.sendRequest('/web/dataset/call_kw/', { model, method, args, kwargs: {} });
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
