import { setTimeout as pause } from 'node:timers/promises';
import type { Application } from '../application.ts';
import { AccessError, SessionExpiredError, UserError, ValidationError } from '../orm/errors.ts';
import { toNumber, valuesOf, type Values } from '../orm/values.ts';
import type { Asked } from './wire.ts';

/** An order of a test: what to do to the next requests that match. */
interface Order {
  match: string;
  times: number;
  ms?: number;
  how?: string;
  message?: string;
}

/** How a hindered request is to be answered, when not by an error record. */
export type Outcome = 'go on' | 'false' | '500' | 'drop';

/** Lets tests make requests fail or wait, and read what was asked. Exists only while testing. */
export class TestSwitch {
  private readonly app: Application;
  private orders: Order[] = [];
  private log: Asked[] = [];

  constructor(app: Application) {
    this.app = app;
  }

  /** Answers the switch's own addresses. */
  command({ method, path, params }: Asked): unknown {
    switch (`${method} ${path}`) {
      case 'POST /test/fail':
      case 'POST /test/wait':
        this.orders.push({ ...(params as unknown as Order), times: toNumber(params['times']) || 1 });
        return true;
      case 'POST /test/many':
        return this.multiply(String(params['model']), toNumber(params['count']));
      case 'POST /test/notify':
        this.app.bus.notify([toNumber(params['uid'])], 'test');
        return true;
      case 'POST /test/reset':
        this.orders = [];
        this.log = [];
        this.app.restore();
        return true;
      case 'GET /test/log':
        return this.log;
      case 'DELETE /test/log':
        this.log = [];
        return true;
      default:
        throw new UserError(`Unknown: ${method} ${path}`);
    }
  }

  /** Notes a request and does to it what the tests have ordered. */
  async hinder(entry: Asked): Promise<Outcome> {
    this.log.push(entry);
    const names = [entry.path.replace(/(.)\/$/, '$1'), callName(entry)];
    const due = this.orders.filter((order) => order.times > 0 && names.includes(order.match));
    const wait = due.find((order) => order.ms);
    const fault = due.find((order) => order.how);
    for (const order of [wait, fault]) if (order) order.times--;
    if (wait) await pause(wait.ms);
    switch (fault?.how) {
      case undefined:
        return 'go on';
      case 'access':
        throw new AccessError(fault?.message ?? 'Refused by a test');
      case 'invalid':
        throw new ValidationError(fault?.message ?? 'Refused by a test');
      case 'expired':
        throw new SessionExpiredError(fault?.message ?? 'Session expired');
      case 'false':
      case '500':
      case 'drop':
        return fault?.how as Outcome;
      default:
        throw new UserError(fault?.message ?? 'Failed by a test');
    }
  }

  /** Copies records, with their lines, until as many as wanted are shown. */
  private multiply(model: string, count: number): number {
    const { store, models } = this.app;
    const table = store.table(model);
    const { fields = {}, parts = '' } = models.get(model) ?? {};
    const { relation = '', inverse = '' } = fields[parts] ?? {};
    const lines = store.table(relation);
    const patterns = [...table.all()]
      .filter((row) => row['active'] !== false)
      .map((row) => ({ row, parts: lines.where(inverse, row.id) }));
    for (let number = patterns.length + 1; patterns.length && number <= count; number++) {
      const pattern = patterns[number % patterns.length];
      const name = typeof pattern.row['name'] === 'string' ? { name: `${pattern.row['name']} ${number}` } : {};
      const { id } = table.add({ ...pattern.row, ...name });
      for (const line of pattern.parts) lines.add({ ...line, [inverse]: id });
    }
    return Math.max(patterns.length, count);
  }
}

/** "model.method" of a model call. */
function callName({ kind, path, params }: Asked): string {
  const call: Values = kind === 'json' ? valuesOf(params['params']) : params;
  return `${String(call['model'])}.${String(call['method'] ?? path.split('/').at(-1))}`;
}
