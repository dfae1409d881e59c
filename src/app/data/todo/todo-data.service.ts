import { inject, Injectable } from '@angular/core';
import { OdooProvider } from '@core/server/odoo.provider';
import { saved } from '@core/server/results';
import type { CallButtonParams, Domain, FieldList, IdNamePair, RecordRow } from '@core/server/types';
import { OdooTool } from '@core/tools/odoo-tool';
import { callButton } from '../erp/button-call';
import { onchange } from '../erp/onchange';
import { readRecord } from '../erp/read-records';
import { tasksOfReview } from './task-domains';
import {
  type Notebook,
  notebookViewModel,
  type Review,
  type Task,
  taskListModel,
  type TaskRow,
  taskViewModel,
} from './todo.models';

const NOTE = 'note.note';
const BOOK = 'note.book';

/** By these keys the server tells a task from a review. */
export const taskContext = { default_its_minute: false, form_view_ref: 'note.view_note_note_form' };
const reviewContext = { default_its_minute: true, virtual_id: true };

const favoriteButton = (isFavorite: boolean) => (isFavorite ? 'action_add_to_favorites' : 'action_rem_from_favorites');

/** The place in the server's own client from which a call is to count as made. */
const from = (view_type: 'kanban' | 'form', model: string, place: { action?: number; menu_id?: number } = {}) => ({
  params: { ...place, view_type, model, _push_me: false },
});

/** What the to-do screens read of tasks, notebooks and reviews, and what they have the server do with them. */
@Injectable({ providedIn: 'root' })
export class TodoDataService {
  private readonly odoo = inject(OdooProvider);

  readTask(id: number): Promise<Task | undefined> {
    const context = this.context({ bin_size: true, ...taskContext, ...from('form', NOTE, { action: 566 }) });
    return readRecord(this.odoo, NOTE, id, taskViewModel, { context });
  }

  /** Completes a task, or reopens it. */
  setOpen(id: number, isOpen: boolean): Promise<unknown> {
    const context = this.context({ ...taskContext, ...from('kanban', NOTE, { action: 566 }) });
    return callButton(this.odoo, NOTE, isOpen ? 'action_open' : 'action_close', id, context);
  }

  setFavoriteTask(id: number, isFavorite: boolean): Promise<unknown> {
    const context = this.context({ ...taskContext, ...from('kanban', NOTE, { action: 598 }) });
    return callButton(this.odoo, NOTE, favoriteButton(isFavorite), id, context);
  }

  deleteTask(id: number): Promise<unknown> {
    return this.odoo.call(NOTE, 'unlink', [[id]], { context: {} });
  }

  /** Stores the manual order, which is the model's own. */
  orderTasks(ids: number[], group_by?: string): Promise<unknown> {
    const context = this.context({ params: { action: 598 }, ...taskContext, group_by });
    return this.odoo.sendRequest('/web/dataset/resequence', { model: NOTE, ids, context });
  }

  /** Has the server make a project or a project task of what the task holds. */
  createProjectWork(method: 'create_project' | 'create_task', id: number): Promise<unknown> {
    const args = [[id], this.context({ ...from('form', NOTE), ...taskContext })];
    const params: CallButtonParams = { model: NOTE, method, domain_id: null, context_id: 1, args };
    return OdooTool.callButton(this.odoo, params);
  }

  /** A notebook with its tasks, the open ones first. */
  async readNotebook(id: number): Promise<(Notebook & { tasks: TaskRow[] }) | undefined> {
    const context = this.context({ bin_size: true, its_minute: false });
    const notebook = await readRecord<Notebook>(this.odoo, BOOK, id, notebookViewModel, { context });
    if (!notebook) return undefined;
    const own: Domain = [['id', 'in', notebook.book_todo_ids]];
    return { ...notebook, tasks: await this.findNotes(own, taskListModel, 'open DESC, create_date DESC') };
  }

  setFavoriteNotebook(id: number, isFavorite: boolean): Promise<unknown> {
    const place = isFavorite ? { action: 603 } : { action: 603, menu_id: 440 };
    const context = this.context({ its_minute: false, ...from('kanban', BOOK, place) });
    return callButton(this.odoo, BOOK, favoriteButton(isFavorite), id, context);
  }

  deleteNotebook(id: number): Promise<unknown> {
    return this.odoo.call(BOOK, 'unlink', [[id]], { context: { its_minute: false } });
  }

  readReview<T = Review>(id: number, fields: FieldList): Promise<T | undefined> {
    return readRecord(this.odoo, NOTE, id, fields, { context: this.context({ bin_size: true, ...reviewContext }) });
  }

  async taskIdsOfReview(id: number): Promise<number[]> {
    return (await this.findNotes<RecordRow>(tasksOfReview(id), ['id'])).map((task) => task.id);
  }

  /** The title and the overview that a template gives a review, which needn't be saved yet. */
  drawFromTemplate(id: number | undefined, given: object): Promise<Partial<Review> | undefined> {
    return onchange<Review>(this.odoo, {
      model: NOTE,
      ids: [id ?? null],
      field: 'template_id',
      values: { id, name: '', memo: '', ...given },
      spec: { name: '', group_id: '1', memo: '0', template_id: '1' },
      context: {
        ...this.context({ ...reviewContext, params: { action: 106 }, group_by: ['group_id'] }),
        ...this.odoo.getContext(),
      },
    });
  }

  /** The members of each steering group, by its id. */
  async groupMembers(): Promise<Map<number, number[]>> {
    const search = { model: 'note.group', fields: ['members_ids'], domain: [], offset: 0, limit: 0, sort: '' };
    const { records } = await this.odoo.sendRequest<{ records: (RecordRow & { members_ids: number[] })[] }>(
      '/web/dataset/search_read',
      { ...search, context: this.context({ bin_size: true }) },
    );
    return new Map(records.map(({ id, members_ids }) => [id, members_ids]));
  }

  /** The id of the copy. Rejects where the server made none. */
  async copyReview(id: number): Promise<number> {
    const args = [id, {}, this.context({ params: {}, ...reviewContext })];
    return saved(this.odoo.callPlain<number>(NOTE, 'copy', args));
  }

  deleteReview(id: number): Promise<unknown> {
    return this.odoo.call(NOTE, 'unlink', [[id]], { context: { ...reviewContext } });
  }

  /** All records of a model that match, as choices. */
  choices(model: string, args: Domain = [], context: object = {}): Promise<IdNamePair[]> {
    const search = { name: '', args, operator: 'ilike', limit: 0, context: this.context(context) };
    return this.odoo.call(model, 'name_search', [], search);
  }

  private async findNotes<T>(domain: Domain, fields: FieldList, sort = ''): Promise<T[]> {
    return (await this.odoo.searchRead4List<T>(NOTE, domain, fields, {}, sort, 0, 0)).records;
  }

  private context(own: object): Record<string, unknown> {
    const { lang, uid } = this.odoo.getContext();
    return { lang, tz: false, uid, ...own };
  }
}
