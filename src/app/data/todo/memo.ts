import { textOfHtml } from '@core/tools/plain-text';
import type { Task } from './todo.models';

const maxNameSize = 30;

/** The start of a text as a record's name; `cutMark` follows where something was left out. */
export function shortName(text: string, cutMark = ''): string {
  if (text.length <= maxNameSize) return text;
  // Half an emoji is no character, and the server refuses it.
  return text.slice(0, maxNameSize).replace(/[\ud800-\udbff]$/, '') + cutMark;
}

/** What a task says: its memo as text, or its name where it has none. */
export const taskText = ({ memo, name }: Pick<Task, 'memo' | 'name'>): string => (memo ? textOfHtml(memo) : name || '');

/** The title of a review that was given none. */
export const titleFrom = (overview: string): string =>
  shortName(textOfHtml(overview).replace(/\s+/g, ' ').trim(), '...');
