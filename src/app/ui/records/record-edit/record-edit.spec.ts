import { beforeEach, describe, expect, it, vi } from 'vitest';
import { askedServer } from '../../../../testing/asked-server';
import { type EditTable, everyName } from './edit-table';
import { RecordEdit } from './record-edit';

const defaults = vi.fn();
const table: EditTable = {
  model: 'harbour.boat',
  fields: ['name'],
  defaults,
  required: ['name', 'port_id'],
  recommended: ['captain_id'],
  texts: ['notes'],
  dates: { built: 'day', leaves: 'minute' },
  lookups: {
    port_id: { model: 'harbour.port' },
    crew_ids: { model: 'harbour.sailor', multiple: true },
    captain_id: {
      model: 'res.users',
      needsUser: true,
      kwargs: ({ uid, company }) => everyName([['id', 'not in', [uid, company]]]),
    },
  },
};
const record = {
  id: 5,
  name: 'Albatros',
  notes: 'false',
  built: '2020-02-01',
  leaves: '2026-12-26 13:30:00',
  port_id: [2, 'Manta'],
  crew_ids: [7, 8],
  captain_id: false,
};

let server: ReturnType<typeof askedServer>;
let edit: RecordEdit;
const users = { getUser: () => Promise.resolve({ company_id: 3 }) } as never;

beforeEach(() => {
  defaults.mockReset().mockResolvedValue({ name: '', port_id: 2, captain_id: 9, crew_ids: [[6, false, [7]]] });
  server = askedServer();
  edit = new RecordEdit(table, server.odoo, users, server.loading, (key) => key);
});

async function openRecord(): Promise<void> {
  void edit.open(5);
  await server.next()[0]!.answer([{ ...record }]);
}

const CREW: [number, string][] = [
  [7, 'Eva'],
  [8, 'Iván'],
];

/** Answers the name searches that have been made. */
async function giveChoices(names: Record<string, [number, string][]>): Promise<void> {
  await vi.waitFor(() => expect(server.asked).toHaveLength(3));
  const all: typeof names = { 'harbour.sailor': CREW, ...names };
  for (const { args, answer } of server.next()) await answer(all[args[0] as string] ?? []);
}

async function saved(): Promise<unknown[]> {
  const done = edit.save();
  const [{ args, answer } = { args: [], answer: () => undefined }] = server.next();
  await answer(true);
  await done;
  return args;
}

describe('a record that is edited', () => {
  it('writes what changed, the chosen names as ids, and nothing else', async () => {
    await openRecord();
    await giveChoices({});
    expect(edit.data()).toMatchObject({ notes: '' });
    expect(await saved()).toEqual(['harbour.boat', 5, { id: 5, port_id: 2 }]);
    edit.change('name', 'Pelícano');
    edit.change('built', false);
    // 99 is a sailor whom the list doesn't offer.
    edit.change('crew_ids', [8, [4, 'Luis'], 99]);
    expect(await saved()).toEqual([
      'harbour.boat',
      5,
      { id: 5, name: 'Pelícano', built: false, port_id: 2, crew_ids: [[6, false, [8, 4, 99]]] },
    ]);
  });

  it('names whom it holds though the list lacks them, so that they can be taken out', async () => {
    await openRecord();
    await giveChoices({ 'harbour.sailor': [[7, 'Eva']] });
    const [asked] = server.next();
    expect(asked!.args).toEqual(['harbour.sailor', 'name_get', [[8]]]);
    await asked!.answer([[8, 'Iván']]);
    expect(edit.choices()['crew_ids']).toEqual([
      [8, 'Iván'],
      [7, 'Eva'],
    ]);
  });

  it('is read again at a return only while nothing was typed', async () => {
    await openRecord();
    await giveChoices({});
    void edit.open(5);
    const [again] = server.next();
    await again!.answer([{ ...record, name: 'Renamed' }]);
    expect(edit.data()!['name']).toBe('Renamed');
    await giveChoices({});
    edit.change('name', 'Half');
    void edit.open(5);
    expect([server.next(), edit.data()!['name']]).toEqual([[], 'Half']);
  });

  it('can not be filled in when it can not be read', async () => {
    void edit.open(5);
    await server.next()[0]!.answer([]);
    expect([edit.data(), edit.hasFailed()]).toEqual([undefined, true]);
    expect(server.loading.showError).toHaveBeenCalledWith('COMUN_LOADING_DATA_ERROR');
  });
});

describe('a new record', () => {
  it("starts from the server's defaults, without those that can't be chosen", async () => {
    void edit.open(0);
    edit.change('notes', 'typed meanwhile');
    await giveChoices({ 'harbour.port': [[2, 'Manta']], 'res.users': [[1, 'Ana']] });
    expect(edit.data()).toMatchObject({ name: '', port_id: [2, 'Manta'], crew_ids: [7], notes: 'typed meanwhile' });
    edit.change('name', 'Nueva');
    const [model, values] = await saved();
    expect([model, values]).toEqual([
      'harbour.boat',
      { name: 'Nueva', notes: 'typed meanwhile', port_id: 2, crew_ids: [[6, false, [7]]], built: false, leaves: false },
    ]);
  });

  it('waits for the user only where a choice depends on it', async () => {
    void edit.open(0);
    await vi.waitFor(() => expect(server.asked).toHaveLength(3));
    expect(server.next().map(({ args }) => [args[0], args[3]])).toEqual([
      ['harbour.port', everyName()],
      ['harbour.sailor', everyName()],
      ['res.users', everyName([['id', 'not in', [7, 3]]])],
    ]);
  });
});

describe('what did not come is asked for again, and keeps what was typed:', () => {
  it('the defaults', async () => {
    defaults.mockRejectedValueOnce(new Error('offline'));
    void edit.open(0);
    edit.change('name', 'Nueva');
    await vi.waitFor(() => expect(edit.hasFailed()).toBe(true));
    expect([edit.data(), edit.choices()['port_id']]).toEqual([{ name: 'Nueva' }, []]);
    void edit.open(0);
    await giveChoices({ 'harbour.port': [[2, 'Manta']] });
    expect(edit.data()).toMatchObject({ name: 'Nueva', port_id: [2, 'Manta'] });
    expect(edit.hasFailed()).toBe(false);
  });

  it('the choices of an existing record', async () => {
    await openRecord();
    edit.change('notes', 'Sin motor');
    await vi.waitFor(() => expect(server.asked).toHaveLength(3));
    const [ports, ...others] = server.next();
    await ports!.fail();
    for (const { answer } of others) await answer(CREW);
    expect([edit.hasFailed(), edit.choices()['port_id']]).toEqual([true, []]);
    await openRecord();
    expect(edit.data()).toMatchObject({ notes: 'Sin motor', port_id: [2, 'Manta'] });
    await giveChoices({});
    expect((await saved())[2]).toEqual({ id: 5, notes: 'Sin motor', port_id: 2 });
  });
});

describe('a save', () => {
  it('is refused until every required field is filled; each hint goes with its own', async () => {
    void edit.open(0);
    await giveChoices({});
    expect(await edit.save()).toBeUndefined();
    expect([edit.missing(), server.next()]).toEqual([['name', 'port_id', 'captain_id'], []]);
    edit.change('port_id', [2, 'Manta']);
    expect(edit.missing()).toEqual(['name', 'captain_id']);
    edit.change('name', 'Nueva');
    void edit.save();
    expect(server.next()).toHaveLength(1);
  });

  it('runs once, and keeps the form when the server says no', async () => {
    await openRecord();
    await giveChoices({});
    edit.change('name', 'Pelícano');
    const done = [edit.save(), edit.save()];
    const asked = server.next();
    expect(asked).toHaveLength(1);
    await asked[0]!.answer({ jsonrpc: '2.0', result: false });
    expect(await Promise.all(done)).toEqual([undefined, undefined]);
    expect(server.loading.showError).toHaveBeenCalledOnce();
    expect((await saved())[2]).toMatchObject({ name: 'Pelícano' });
  });
});
