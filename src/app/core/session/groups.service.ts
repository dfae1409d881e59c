import { inject, Injectable } from '@angular/core';
import { OdooProvider } from '../server/odoo.provider';

const EVENT_MANAGER = 'group_event_manager';

/** Knows the server's id of the security group whose members manage events. */
@Injectable({ providedIn: 'root' })
export class GroupsService {
  private readonly odoo = inject(OdooProvider);

  private eventManagerId = 0;

  /** Looks the id up; runs after each sign-in. */
  init(): void {
    this.lookUp().catch((error) => console.error(error));
  }

  /** Ends once the id is known, for which it asks again if need be; rejects when that fails. */
  async whenKnown(): Promise<void> {
    if (!this.eventManagerId) await this.lookUp();
  }

  /** The event managers' group id where the list holds it, else 0. */
  getUserGroup(groupIds: number[]): number {
    return groupIds.includes(this.eventManagerId) ? this.eventManagerId : 0;
  }

  /** @public The event managers' group id, 0 until the server has answered. */
  getEventId(): number {
    return this.eventManagerId;
  }

  private async lookUp(): Promise<void> {
    const fields = ['res_id', 'complete_name', 'name'];
    const { records } = await this.odoo.searchRead4List<DataRecord>(
      'ir.model.data',
      [['name', 'in', [EVENT_MANAGER]]],
      fields,
    );
    for (const { name, res_id } of records) if (name === EVENT_MANAGER) this.eventManagerId = res_id;
  }
}

interface DataRecord {
  name: string;
  res_id: number;
}
