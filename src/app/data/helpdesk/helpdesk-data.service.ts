import { inject, Injectable } from '@angular/core';
import { OdooProvider } from '@core/server/odoo.provider';
import { UsersService } from '@core/session/users.service';
import { USER_GROUP_HELPDESK_MANAGER } from '../../../config';
import { defaultValues } from '../erp/default-values';
import { helpdeskDefaultGetModel, ticketDefaultGetModel } from './helpdesk.models';

/** What the helpdesk's screens share: the manager's right, and the server's values for new records. */
@Injectable({ providedIn: 'root' })
export class HelpdeskDataService {
  private readonly odoo = inject(OdooProvider);
  private readonly users = inject(UsersService);

  /** Whether the user may create and edit teams. */
  canEditHelpdesk(): Promise<boolean> {
    return this.users.holds(USER_GROUP_HELPDESK_MANAGER);
  }

  getDefaultEditHelpdesk(): Promise<Record<string, unknown>> {
    return defaultValues(this.odoo, 'helpdesk.team', helpdeskDefaultGetModel, {});
  }

  getDefaultEditTicket(): Promise<Record<string, unknown>> {
    return defaultValues(this.odoo, 'helpdesk.ticket', ticketDefaultGetModel, {
      from_tickets: true,
      search_default_is_open: true,
    });
  }
}
