import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';

/** Records of one model that somebody has changed through this app. */
export interface Change {
  model: string;
  ids: readonly number[];
}

/** What may have changed a record, as it is sent. */
interface Sent {
  model?: string;
  method?: string;
  args?: readonly unknown[];
}

const WRITES = ['write', 'unlink'];

/**
 * Every change is told here once, where it is made, and whatever shows the record follows. Plain creates, writes,
 * deletions and buttons are told by the client, all else where it is called.
 */
@Injectable({ providedIn: 'root' })
export class Changes {
  private readonly told = new Subject<Change>();
  readonly all = this.told.asObservable();

  tell(model: string, ...ids: number[]): void {
    this.told.next({ model, ids });
  }

  /** Tells of a call that the server has answered, if it is one that changes records. */
  tellOf({ model, method = '', args = [] }: Sent, isButton: boolean, answer: unknown): void {
    if (!model) return;
    if (method === 'create') this.tell(model, ...idsIn([answer]));
    else if (isButton || WRITES.includes(method)) this.tell(model, ...idsIn(args[0]));
  }
}

const idsIn = (ids: unknown): number[] =>
  (Array.isArray(ids) ? ids : [ids]).filter((id): id is number => typeof id === 'number');
