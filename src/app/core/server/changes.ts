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
  private readonly known = new Set<string>();

  tell(model: string, ...ids: number[]): void {
    for (const id of ids) this.known.add(`${model} ${id}`);
    this.told.next({ model, ids });
  }

  /** The record was told of, as one is whose save was answered. */
  knows(model: string, id: number): boolean {
    return this.known.has(`${model} ${id}`);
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
