/*
 * Tells whether the user may edit projects, flips a project's favourite mark, and fetches what the
 * forms for a new project or task start with. The service keeps no state of its own: each method
 * passes its question on and returns the promise it gets, so a failure reaches the caller
 * unchanged.
 */
import { inject, Injectable } from '@angular/core';
import { OdooProvider } from '@core/server/odoo.provider';
import { UsersService } from '@core/session/users.service';
import { USER_GROUP_PROJECT_MANAGER } from '../../../config';
import { callButton } from '../erp/button-call';
import { defaultValues } from '../erp/default-values';
import { projectDefaultGetModel, taskDefaultGetModel } from './projects.models';

/** What the project screens share: the manager's right, and the server's values for new records. */
@Injectable({ providedIn: 'root' })
export class ProjectDataService {
  private readonly odoo = inject(OdooProvider);
  private readonly users = inject(UsersService);

  /** Whether the user may create and edit projects. */
  canEditProject(): Promise<boolean> {
    return this.users.holds(USER_GROUP_PROJECT_MANAGER);
  }

  toggleFavorite(id: number): Promise<unknown> {
    // No wanted value goes along, only the record's id and this context.
    const { lang, uid } = this.odoo.getContext();
    const params = { action: 237, view_type: 'kanban', model: 'project.project', _push_me: false };
    return callButton(this.odoo, 'project.project', 'toggle_favorite', id, { lang, tz: false, uid, params });
  }

  getDefaultEditProject(): Promise<Record<string, unknown>> {
    return defaultValues(this.odoo, 'project.project', projectDefaultGetModel, { from_create_quickly: true });
  }

  getDefaultEditTask(): Promise<Record<string, unknown>> {
    // `changeStage` puts the same two flags into the context of a step.
    return defaultValues(this.odoo, 'project.task', taskDefaultGetModel, {
      search_default_my_tasks: 1,
      from_menu_tasks: true,
    });
  }
}
