import type { Field } from './fields.ts';
import type { Rec } from './record.ts';
import { toId, toIds, valuesOf, type Value } from './values.ts';

/** [0, _, values] creates, [1, id, values] changes, [2, id] deletes, [3, id] lets go, [4, id] adds, [5] empties, [6, _, ids] replaces. */
export type Command = [code: number, id?: Value, content?: Value];

// A pair [1, "Acme"] looks much like a command; only a new line's made-up id is a text in a command.
export const isCommand = (item: Value): item is Command =>
  Array.isArray(item) &&
  [0, 1, 2, 3, 4, 5, 6].includes(item[0] as number) &&
  !(item.length === 2 && typeof item[1] === 'string');

/** Writes a list field, given as commands or, by the server's own code, as the plain list of ids. */
export function applyCommands(record: Rec, name: string, field: Field, value: Value): void {
  // An empty list of commands changes nothing, and so does a form that never had the list.
  if (!Array.isArray(value) || !value.length) return;
  const commands: Command[] = value.every(isCommand) ? value : [[6, false, toIds(value)]];
  const link = field.type === 'one2many' ? linesOf(record, name, field) : choicesOf(record, name);
  const related = record.env.model(field.relation ?? '');
  for (const [code, target, content] of commands) {
    const id = toId(target) ?? 0;
    const values = valuesOf(content);
    if (code === 0) link.add([related.create({ ...values, ...link.owner }).id]);
    else if (code === 1) related.write([id], values);
    else if (code === 2) related.unlink([id]);
    else if (code === 4) link.add([id]);
    else if (code === 3) link.drop([id]);
    else link.replace(code === 6 ? toIds(content) : []);
  }
}

/** The lines of a record point at it: adding and dropping changes the lines. */
function linesOf(record: Rec, name: string, { relation = '', inverse = '' }: Field) {
  const point = (ids: number[], owner: number | false): void => {
    for (const line of record.env.model(relation).browse(ids)) {
      const values = { [inverse]: owner };
      if (line.get(inverse) !== owner) line.demand('write', values).set(values);
    }
  };
  return {
    owner: { [inverse]: record.id },
    add: (ids: number[]) => point(ids, record.id),
    drop: (ids: number[]) => point(ids, false),
    replace: (ids: number[]) => {
      point(
        toIds(record.get(name)).filter((id) => !ids.includes(id)),
        false,
      );
      point(ids, record.id);
    },
  };
}

/** A many-to-many keeps the chosen ids in the record itself, in their order. */
function choicesOf(record: Rec, name: string) {
  const keep = (ids: number[]): void => record.model.table.change(record.id, { [name]: ids });
  return {
    owner: {},
    add: (ids: number[]) => keep([...new Set([...toIds(record.get(name)), ...ids])]),
    drop: (ids: number[]) => keep(toIds(record.get(name)).filter((id) => !ids.includes(id))),
    replace: keep,
  };
}
