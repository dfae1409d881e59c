/*
 * Date check run when a project or task is saved; both declare the two fields it reads.
 */
import { ValidationError } from '../../orm/errors.ts';
import type { Rec } from '../../orm/record.ts';
import type { Values } from '../../orm/values.ts';

/** Refuses an end before the start. */
export function inOrder(record: Rec, values: Values): void {
  const [start, end] = [record.text('date_start'), record.text('date_end')];
  const isMeant = 'date_start' in values || 'date_end' in values;
  // Equal dates and a missing side pass; '2026-03-02' against '2026-03-01' goes on to the error.
  if (!isMeant || !start || !end || start <= end) return;
  throw new ValidationError(
    record.env.say({
      es: 'La fecha de inicio debe ser anterior a la fecha final.',
      en: 'The starting date must come before the ending date.',
      zh: '開始日期必須早於結束日期。',
    }),
  );
}
