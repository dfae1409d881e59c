/*
 * Turns to-do tasks into projects and project tasks, and writes the new id back to the to-do.
 * createTask needs a project_id, which createProject sets, unless the user chose a project by
 * hand. The code after each refuse relies on it to throw.
 */
import type { Call } from '../../orm/declaration.ts';
import { AccessError } from '../../orm/errors.ts';
import { refuse } from '../../orm/workflow.ts';

/** Makes the project that a to-do task describes. Only who may create projects can. */
export function createProject({ env, records }: Call): void {
  for (const todo of records) {
    const [name, key] = [todo.demand('write').text('new_project_name'), todo.text('new_project_key')];
    if (!name || !key) {
      refuse(env, {
        es: 'Faltan el nombre o el identificador del proyecto.',
        en: 'The project needs a name and an identifier.',
        zh: '項目需要名稱和標識符。',
      });
    }
    const projects = env.model('project.project');
    // Comes before the search for the identifier, so a user without the right gets an AccessError
    // whether or not the identifier is taken.
    if (!projects.allows('create')) throw new AccessError(projects.refusal());
    // A second run on the same to-do ends here, since the first project already holds its key.
    if (projects.table.where('project_key', key).length) {
      refuse(env, {
        es: `Ya existe un proyecto con el identificador "${key}".`,
        en: `There is a project with the identifier "${key}" already.`,
        zh: `已存在標識符為“${key}”的項目。`,
      });
    }
    const project = projects.create({ name, project_key: key, user_id: todo.get('project_user_id') });
    todo.set({ project_id: project.id });
  }
}

/** Makes a to-do task a task of its project, once. */
export function createTask({ env, records }: Call): void {
  for (const todo of records) {
    // The stored task_id makes a repeated call do nothing, but the write right is demanded first
    // even then.
    if (todo.demand('write').get('task_id')) continue;
    if (!todo.get('project_id')) {
      refuse(env, { es: 'Elija primero un proyecto.', en: 'Choose a project first.', zh: '請先選擇項目。' });
    }
    const task = env.model('project.task').create({
      name: todo.name,
      description: todo.get('memo'),
      project_id: todo.get('project_id'),
      user_id: todo.get('user_task_id'),
      type_id: todo.get('task_type_id'),
    });
    todo.set({ task_id: task.id });
  }
}
