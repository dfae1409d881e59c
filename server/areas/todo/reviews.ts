import type { Call } from '../../orm/declaration.ts';
import type { Env } from '../../orm/env.ts';
import { Rec } from '../../orm/record.ts';
import { toNumber, type Values } from '../../orm/values.ts';

export const IN_PROCESS = 1;
/** The steering group whose open agreements every review follows up. */
const BOARD = 1;

/** The tasks that were agreed in a review. */
export const agreementsOf = (review: Rec): Rec[] =>
  review.readable('agreement_ids').filter((task) => !task.get('its_sub_todo'));

/** What the board has still to do, apart from the review's own tasks. */
export function pendingBeside(review: Rec): Rec[] {
  if (!review.get('its_minute')) return [];
  return review.model.search([
    ['id', 'not in', agreementsOf(review).map(({ id }) => id)],
    ['its_template', '=', false],
    ['its_minute', '=', false],
    ['open', '=', true],
    ['agreement_state_id', '=', IN_PROCESS],
    ['group_id', '=', BOARD],
  ]);
}

/** A task that is added to a review takes its steering group. */
export function joinGroup(task: Rec, values: Values): void {
  const group = values['note_id'] && task.one('note_id')?.get('group_id');
  if (group && !task.get('group_id')) task.model.table.change(task.id, { group_id: group });
}

export function fromTemplate({ template_id }: Values, env: Env): Values {
  const [template] = env.model('note.note').readable(template_id);
  return template ? { name: template.get('name'), memo: template.get('memo') } : {};
}

/** The copy is the user's own, and has no tasks. */
export function copyReview({ env, model, args }: Call): number {
  const review = new Rec(model, toNumber(args[0])).demand('read');
  const taken = ['its_minute', 'group_id', 'attendees_ids', 'template_id', 'memo'];
  return model.create({
    ...Object.fromEntries(taken.map((name) => [name, review.get(name)])),
    name: `${review.name} (${env.say({ es: 'copia', en: 'copy', zh: '副本' })})`,
  }).id;
}
