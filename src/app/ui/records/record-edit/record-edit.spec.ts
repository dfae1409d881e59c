/*
 * Checks how the form of a record behaves from its opening to its save, by what it asks of a fake
 * server and what it holds afterwards. Nothing is answered by itself: a case starts an action
 * without awaiting it, takes the question from the server, answers or fails it by hand, and then
 * awaits the action. Awaiting earlier would hang, as the action can't end before its answer. A
 * save of an existing record may ask twice, first for what is there now and then for the write,
 * and the helpers below hide that first step. The server and the mocks are shared by all cases and
 * renewed before each one.
 */
import { HttpFailure } from '@core/server/failures';
import type { OdooProvider } from '@core/server/odoo.provider';
import type { FormValues } from '@ui/forms/form/form-fields';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { type Asked, askedServer, settled } from '../../../../testing/asked-server';
import type { EditTable } from './edit-table';
import { RecordEdit } from './record-edit';

/** Its save was answered. */
const KNOWN = 45;
/**
 * As the server gives it: a linked record is a pair of id and name, and an empty text is false.
 * `owner_id` and `crew_ids` are no fields of the form in `editOf`, so they reach a write only if a
 * table adds them.
 */
const record = { id: 5, name: 'Albatros', notes: false, port_id: [2, 'Manta'], owner_id: [9, 'Ana'], crew_ids: [7] };

let server: ReturnType<typeof askedServer>;
/**
 * Without a value set by the case it answers undefined, which counts as a no.
 */
const ask = vi.fn<(question?: string) => Promise<boolean>>();
/**
 * A save in doubt goes by the answer of `ask`, any other passes without a question. So the number
 * of calls of `ask` tells whether the user was bothered.
 */
const confirm = { ask, maySend: async ({ isInDoubt }: { isInDoubt: boolean }) => !isInDoubt || ask() };
const tell = vi.fn();
beforeEach(() => {
  server = askedServer();
  ask.mockReset();
  tell.mockReset();
});

/**
 * The search for the newest records of the user, which `newestOf` and `LostSave.find` send through
 * `call`; there the second argument is the name of the server's method.
 */
const isSearch = ({ args }: Asked) => args[1] === 'search';
/** The questions since the last look, but for which records the user has made. */
const next = () => server.next().filter((asked) => !isSearch(asked));

/**
 * What is given in `more` replaces a whole entry of the table: a `form` given there takes the
 * place of all three fields and isn't merged with them.
 */
function editOf(more: Partial<EditTable<FormValues>> = {}): RecordEdit<FormValues> {
  const table: EditTable<FormValues> = {
    model: 'harbour.boat',
    form: { name: { kind: 'text', required: true }, notes: { kind: 'html' }, port_id: { kind: 'one' } },
    ...more,
  };
  return new RecordEdit(table, {
    ...server,
    confirm,
    tell,
    // `LostSave.find` passes over a record that is known here, since it belongs to another save
    // that was answered.
    knows: (_, id) => id === KNOWN,
    users: {} as never,
    // Texts come out as their keys, so the cases expect keys in errors and questions.
    translate: (key) => key,
  });
}

async function opened(more?: Partial<EditTable<FormValues>>): Promise<RecordEdit<FormValues>> {
  const edit = editOf(more);
  // Not awaited, because the opening waits for the read that is answered in the next line.
  void edit.open(5);
  await next()[0]!.answer([record]);
  return edit;
}

/** Begins a save, which looks first at what is there `now`, and gives the write that follows. */
async function begun(edit: RecordEdit<FormValues>, now: object = record, isShown?: () => boolean) {
  // Kept as a promise, since the save can't end before its write is answered.
  const done = edit.save(isShown);
  await settled();
  let [asked] = next();
  // The look is left out where no plain field was touched and no state has to be compared, and for
  // a new record. Then the first question is already the write.
  if (asked?.args[1] === 'read') {
    await asked.answer([now]);
    [asked] = next();
  }
  // Wrapped in an object, because an async function that returned `done` itself would wait for it,
  // and the write could never be answered. `write` is undefined where the save sent nothing.
  return { done, write: asked };
}

/** The values that a save sends. */
async function sent(edit: RecordEdit<FormValues>, answer: unknown = true, now?: object): Promise<unknown> {
  const { done, write } = await begun(edit, now);
  await write?.answer(answer);
  await done;
  // The values are the last argument of a create as well as of a write. Undefined means that
  // nothing was sent.
  return write?.args.at(-1);
}

describe('a record that is edited', () => {
  // The second object is what the table's `toSave` adds to the expected values.
  it.each<[Partial<EditTable<FormValues>>, object]>([
    [{}, {}],
    [{ toSave: (values) => ({ ...values, crew_ids: [] }) }, { crew_ids: [] }],
  ])('writes what changed, and what its table adds: %j', async (table, more) => {
    const edit = await opened(table);
    edit.form.change('name', 'Pelícano');
    expect(await sent(edit)).toEqual({ id: 5, name: 'Pelícano', ...more });
  });

  it('is saved without a request where nothing was changed', async () => {
    const edit = await opened();
    // The name goes from "Albatros" to "Pelícano" and back, so in the end nothing differs from
    // what was read.
    for (const name of ['Pelícano', record.name]) edit.form.change('name', name);
    expect([await edit.save(), edit.isSaved(), next()]).toEqual([5, true, []]);
  });

  it('is read again at a return only while nothing was typed', async () => {
    const edit = await opened();
    void edit.comeBack();
    await next()[0]!.answer([{ ...record, name: 'Renamed' }]);
    expect(edit.form.values()!['name']).toBe('Renamed');
    edit.form.change('name', 'Half');
    await edit.comeBack();
    expect([next(), edit.form.values()!['name']]).toEqual([[], 'Half']);
  });

  it.each([5, 0])('shows no form when it is gone, or is new and the table creates none: %i', async (id) => {
    const edit = editOf();
    const opening = edit.open(id);
    // For id 5 an empty answer means that the record is gone. For id 0 there is no request at all,
    // hence the optional call.
    await next()[0]?.answer([]);
    await opening;
    expect([edit.form.values(), !!edit.failed(), edit.canSave()]).toEqual([undefined, true, false]);
  });
});

describe('a new record', () => {
  it('waits for the step before it, and keeps what was typed through failed and other defaults', async () => {
    // Gives undefined at its first call, which means waiting and not failure: neither values nor
    // an error show until `load` is called.
    const defaults = vi.fn<() => Promise<object> | undefined>();
    const edit = editOf({ defaults });
    await edit.open(0);
    expect([edit.form.values(), edit.failed()]).toEqual([undefined, undefined]);
    defaults.mockRejectedValueOnce(new Error('offline')).mockResolvedValue({ name: 'Boat', port_id: 2, size: 4 });
    await edit.load();
    edit.form.change('name', 'Nueva');
    expect(edit.failed()).toBeDefined();
    await edit.load();
    // The typed name wins over the default "Boat". `size` is no field of the form, and is sent all
    // the same because the defaults brought it.
    expect(await sent(edit, 31)).toEqual({ name: 'Nueva', port_id: 2, size: 4 });
  });

  it('shows what was typed earlier although its defaults fail, and keeps what is added there', async () => {
    const defaults = vi
      .fn<() => Promise<object>>()
      .mockResolvedValueOnce({})
      .mockRejectedValueOnce(new Error('offline'));
    const edit = editOf({ defaults });
    await edit.open(0);
    edit.form.change('name', 'Nueva');
    // The second call of `defaults` rejects here, yet the typed name must show, as it comes from
    // the form that was set aside.
    await edit.goOnFrom(edit.setAside());
    expect(edit.form.values()!['name']).toBe('Nueva');
    edit.form.change('notes', 'Roja');
    defaults.mockResolvedValue({ name: 'Boat', port_id: 2 });
    await edit.goOnFrom(edit.setAside());
    expect(await sent(edit, 31)).toMatchObject({ name: 'Nueva', notes: expect.stringContaining('Roja'), port_id: 2 });
  });

  it('is created once, and its form is empty at the next showing', async () => {
    const edit = editOf({ defaults: () => ({}) });
    await edit.open(0);
    edit.form.change('name', 'Nueva');
    // The second save starts while the first still runs, and the third further down comes after
    // its answer. Both must give undefined and send nothing, or there would be two records.
    const saves = [edit.save(), edit.save()];
    await settled();
    const [create, ...others] = next();
    await create!.answer(31);
    expect([await Promise.all([...saves, edit.save()]), others]).toEqual([[31, undefined, undefined], []]);
    await edit.comeBack();
    expect([edit.form.values()!['name'], edit.canSave()]).toEqual(['', true]);
  });
});

it('a save that is held back or refused says so in its own words, and keeps the form', async () => {
  const odoo: OdooProvider = server.odoo;
  // Stands in for the plain write. The text it throws at the server's false is what the user gets
  // to read.
  const save = async (values: FormValues, id: number) => {
    if (!(await odoo.objectupdate('harbour.boat', id, values))) throw 'LOGIN_MSG_ERROR';
    return true;
  };
  const edit = await opened({ incompleteText: 'FORM_ERROR_NO_FIELD', save });
  edit.form.change('name', '');
  // The required name is empty, so the save stops before any request.
  expect(await sent(edit)).toBeUndefined();
  edit.form.change('name', 'Pelícano');
  await sent(edit, false);
  expect(server.loading.showError.mock.calls).toEqual([['FORM_ERROR_NO_FIELD'], ['LOGIN_MSG_ERROR']]);
  expect(await sent(edit)).toMatchObject({ name: 'Pelícano' });
});

it('a form that goes on from an earlier one takes what was changed there, over the record as it is now', async () => {
  const earlier = await opened();
  earlier.form.change('name', 'Pelícano');
  // The same value as was read, hence no change: the port that others have set meanwhile, 3, must
  // stay and not be written back to 2.
  earlier.form.change('port_id', [2, 'Manta']);
  const edit = editOf();
  void edit.goOnFrom(earlier);
  await next()[0]!.answer([{ ...record, port_id: [3, 'Salinas'] }]);
  expect(await sent(edit)).toEqual({ id: 5, name: 'Pelícano' });
});

it('a form that is set aside begins anew, and what was typed there can be gone on with', async () => {
  const edit = await opened();
  edit.form.change('name', 'Pelícano');
  const aside = edit.setAside();
  void edit.open(5);
  await next()[0]!.answer([record]);
  expect([edit.isChanged(), edit.form.values()!['name']]).toEqual([false, 'Albatros']);
  void edit.goOnFrom(aside);
  await next()[0]!.answer([record]);
  expect(await sent(edit)).toEqual({ id: 5, name: 'Pelícano' });
});

describe('what is typed while a save runs', () => {
  it.each([
    [5, true],
    [0, 31],
  ])('stays, and is saved to the same record: %i', async (id, answer) => {
    const edit = editOf({ defaults: () => ({ notes: '' }) });
    // Awaiting this would block for id 5, which has a record to read; the new one has only its
    // defaults.
    void edit.open(id);
    await next()[0]?.answer([record]);
    edit.form.change('name', 'Neu A');
    const { done, write } = await begun(edit);
    edit.form.change('notes', 'Neu B');
    edit.form.change('name', 'Neu A und B');
    await write!.answer(answer);
    // The write went through, but what was typed since is still open. So the save gives no id, and
    // the form doesn't count as saved.
    expect([await done, edit.isSaved()]).toEqual([undefined, false]);
    // A new record may get more from the server than it was given.
    const now = { ...record, id: id || 31, name: 'Neu A', notes: !id && 'Given' };
    // The form reads the record after such a save. For the new one that brings the "Given" of the
    // server, which must not pass for a change by somebody else at the next save.
    await next()[0]!.answer([now]);
    expect(await sent(edit, true, now)).toEqual({ id: id || 31, name: 'Neu A und B', notes: 'Neu B' });
    expect(ask).not.toHaveBeenCalled();
  });
});

it('a save that fails behind another screen is owed to its user until the next try', async () => {
  const edit = await opened();
  edit.form.change('name', 'Pelícano');
  // The last argument says that the form is no longer on the screen.
  const { done, write } = await begun(edit, record, () => false);
  await write!.answer(false);
  await done;
  expect([edit.isOwed(), edit.form.values()!['name']]).toEqual([true, 'Pelícano']);
  expect(await sent(edit)).toMatchObject({ name: 'Pelícano' });
  expect(edit.isOwed()).toBe(false);
});

describe('a form that is opened for something else during its save', () => {
  it("sends none of the new opening's values, and tells that nothing was saved", async () => {
    let answer = (_values: object): void => undefined;
    // Holds the save back: it waits for the field's own question, which stays open until the case
    // calls `answer`. That leaves time to open the form anew in between.
    const asks = () => new Promise<object>((give) => (answer = give));
    const defaults = vi.fn().mockReturnValueOnce({ port_id: 2 }).mockReturnValue({ name: 'Other', port_id: 3 });
    const edit = editOf({ defaults, form: { name: { kind: 'text', asks } } });
    await edit.open(0);
    edit.form.change('name', 'Nueva');
    const saving = edit.save();
    await edit.open(0);
    answer({});
    await settled();
    // A write here would carry "Other" and port 3, the values of the new opening, under a save
    // that was meant for "Nueva".
    expect(next()).toEqual([]);
    expect([await saving, server.loading.showError.mock.calls.length, edit.canSave()]).toEqual([undefined, 1, true]);
  });

  it('is not taken for saved when the earlier one was', async () => {
    const edit = editOf({ defaults: () => ({ name: 'Nueva' }) });
    await edit.open(0);
    const saving = edit.save();
    await settled();
    await edit.open(0);
    await next()[0]!.answer(31);
    expect([await saving, edit.canSave()]).toEqual([undefined, true]);
  });
});

describe('after a save without an answer', () => {
  // With no answer, or one of the gateway, the save may have gone through all the same. A 500 is
  // an answer of the server itself, after which the save may simply be repeated.
  const NO_ANSWER = new HttpFailure(0, '', '', '');
  const GATEWAY = new HttpFailure(504, '', '', '');
  const REFUSED = new HttpFailure(500, '', '', '');

  /** A new record of this name whose save has failed, by somebody whose newest one was 40. */
  async function afterCreate(failure: unknown): Promise<RecordEdit<FormValues>> {
    const edit = editOf({ defaults: () => ({ port_id: 2 }) });
    await edit.open(0);
    // The newest record before the create is 40, so a later search asks for ids above 40. Without
    // this number a lost create can't be looked for.
    await server.next().find(isSearch)!.answer([40]);
    edit.form.change('name', 'Nueva');
    const saving = edit.save();
    await settled();
    await next()[0]!.fail(failure);
    await saving;
    return edit;
  }

  // After the failure come the records that the server then shows, the user's answer (undefined
  // where no question may come), the id that the save gives, and the method of a second write, if
  // any. For example, a record 41 named "Nueva" matches what was sent, so the save ends with 41
  // and writes nothing; 41 named "Albatros" doesn't, and the user is asked.
  it.each<[string, unknown, object[], boolean | undefined, (number | undefined)?, string?]>([
    ['ends where the record is found', NO_ANSWER, [{ ...record, id: 41, name: 'Nueva' }], undefined, 41],
    ['goes by the gateway too', GATEWAY, [{ ...record, id: 41, name: 'Nueva' }], undefined, 41],
    ['asks where there is only another record', NO_ANSWER, [{ ...record, id: 41 }], false, undefined],
    ['takes no other save for it', NO_ANSWER, [{ ...record, id: KNOWN, name: 'Nueva' }], false, undefined],
    ['saves once more where the user says so', NO_ANSWER, [], true, 42, 'objectSave'],
    ['just saves after a refusal', REFUSED, [], undefined, 42, 'objectSave'],
  ])('the next one %s', async (_, failure, found, agrees, id, sent) => {
    const edit = await afterCreate(failure);
    if (agrees !== undefined) ask.mockResolvedValue(agrees);
    const saving = edit.save();
    await settled();
    const methods: string[] = [];
    // Goes past `next`, since the searches must be answered too, and runs until the save asks
    // nothing more.
    for (let [asked] = server.next(); asked; [asked] = server.next()) {
      if (isSearch(asked)) await asked.answer(found.map((one) => (one as { id: number }).id));
      else if (asked.args[1] === 'read') await asked.answer(found);
      else {
        methods.push(asked.method);
        await asked.answer(42);
      }
    }
    expect([await saving, methods, ask.mock.calls.length]).toEqual([
      id,
      sent ? [sent] : [],
      agrees === undefined ? 0 : 1,
    ]);
  });

  it('the next form looks for the lines that were sent, and one after it waits for what is found', async () => {
    // One line with a negative id, which the server doesn't know yet. `find` below maps it to 31,
    // the id under which it was saved.
    const sent = { changed: [{ id: -15 }], deleted: [], savedIds: [] };
    const editor = {
      fill: () => undefined,
      isChanged: () => true,
      takeOver: () => undefined,
      // All forms of this case share the one editor.
      another() {
        return this;
      },
      finish: async () => true,
      commands: () => [[0, false, {}]],
      sent: () => sent,
      find: async () => new Map([[-15, 31]]),
      goOn: () => undefined,
    };
    const table = { form: { name: { kind: 'text' }, lines: { kind: 'lines', editor } } } as const;
    const edit = await opened(table);
    const { done, write } = await begun(edit);
    await write!.fail(NO_ANSWER);
    await done;
    const [second, third] = [editOf(table), editOf(table)];
    void second.goOnFrom(edit);
    await next()[0]!.answer([record]);
    void third.goOnFrom(second);
    await settled();
    // This is a read and not a search by user: the record has an id, so it is looked up directly.
    // The third form may not ask on its own, or both could send the line again.
    const [search, ...others] = next();
    expect(others).toEqual([]);
    await search!.answer([record]);
    expect([second.isSaved(), third.isSaved(), next()]).toEqual([true, true, []]);
  });

  it('only what was changed since goes to the record that is found, and nothing once that is taken back', async () => {
    const edit = await afterCreate(NO_ANSWER);
    edit.form.change('port_id', [3, 'Salinas']);
    const saving = edit.save();
    await settled();
    const found = [{ ...record, id: 41, name: 'Nueva', port_id: [2, 'Manta'] }];
    // In turn the ids found by the search, the record compared with what was sent, and the look
    // before the write.
    for (const answer of [[41], found, found]) await server.next()[0]!.answer(answer);
    const [write] = next();
    // The name isn't sent, as the found record already holds it.
    expect([write!.method, write!.args]).toEqual(['objectupdate', ['harbour.boat', 41, { id: 41, port_id: 3 }]]);
    await write!.fail(REFUSED);
    // The found record is told of once, although the write that followed was refused.
    expect([await saving, tell.mock.calls]).toEqual([undefined, [['harbour.boat', 41]]]);
    edit.form.change('port_id', [2, 'Manta']);
    expect([await sent(edit), edit.isSaved()]).toEqual([undefined, true]);
  });

  it.each(['Pelícano', record.name])(
    'a change of plain values is sent again, also if it is taken back: %s',
    async (name) => {
      const edit = await opened();
      edit.form.change('name', 'Pelícano');
      const { done, write } = await begun(edit);
      await write!.fail(NO_ANSWER);
      await done;
      edit.form.change('name', name);
      // The server may hold "Pelícano" from the lost save, so even the old name has to be written.
      // The look finds "Pelícano", which the form knows as its own, and raises no question.
      expect(await sent(edit, true, { name: 'Pelícano' })).toMatchObject({ name });
    },
  );
});

describe('before it writes, a save looks at what others have made of the record', () => {
  // The function in `locked` makes each look read `state` as well. The labels start the lines of
  // the question.
  const texts: Partial<EditTable<FormValues>> = {
    form: {
      name: { kind: 'text', label: 'CRM_COMUN_NAME', locked: ({ state }) => state === 'sold' },
      notes: { kind: 'html', label: 'PROJECT_DESCRIPTION' },
      size: { kind: 'number', label: 'CRM_AMOUNT_TO_PAY' },
    },
  };

  it.each<[string, string, unknown, unknown, string?]>([
    ['asks where they have changed the same, too', 'name', 'Mine', 'Theirs', 'Theirs'],
    ['tells a formatted text in plain words', 'notes', 'Mine', '<p>Theirs</p>', 'Theirs'],
    ['asks nothing where they want the same', 'name', 'Mine', 'Mine'],
    ['nor where that is written otherwise', 'notes', 'Mine', '<p>Mine</p>'],
    ['nor where it is rounded', 'size', 4.126, 4.13],
    ['nor where it is as it was', 'name', 'Mine', record.name],
  ])('%s', async (_, name, mine, theirs, told) => {
    const edit = await opened(texts);
    edit.form.change(name, mine);
    ask.mockResolvedValue(false);
    // The answer has no `state`, and neither had `record`, so the record doesn't count as moved
    // on.
    const { done, write } = await begun(edit, { [name]: theirs });
    await write?.answer(true);
    expect([await done, ask.mock.calls.length]).toEqual(told ? [undefined, 1] : [5, 0]);
    // The words of the others are laid beside the field, and its own value stays.
    expect([edit.form.rivals()[name], edit.form.values()![name]]).toEqual([told, mine]);
  });

  it('asks nothing of what was saved here, though nobody has read how the server wrote that', async () => {
    const edit = await opened(texts);
    edit.form.change('notes', 'Mine');
    const { done, write } = await begun(edit, { notes: record.notes });
    edit.form.change('notes', 'Mine, and more');
    await write!.answer(true);
    await done;
    // With this read lost, the form still has the old notes as what it saw. That `<p>Mine</p>` is
    // its own text can be told only from the values it has saved.
    await next()[0]!.fail(new Error('No line.'));
    expect(await sent(edit, true, { notes: '<p>Mine</p>' })).toEqual({ id: 5, notes: 'Mine, and more' });
    expect(ask).not.toHaveBeenCalled();
  });

  it('asks after a way back only of what others have saved since its own save', async () => {
    const left = await opened(texts);
    left.form.change('notes', 'Mine');
    left.form.change('size', 3);
    const { done, write } = await begun(left);
    for (const name of ['name', 'notes']) left.form.change(name, 'Mine, and more');
    left.form.change('size', 4);
    await write!.answer(true);
    await done;
    await next()[0]!.fail(new Error('No line.'));
    left.form.change('notes', 'Mine, and still more');
    const edit = editOf(texts);
    void edit.goOnFrom(left.setAside());
    const now = { ...record, name: 'Theirs', notes: '<p>Mine</p>', size: 5 };
    await next()[0]!.answer([now]);
    const second = await begun(edit, now);
    await second.done;
    const [[question]] = ask.mock.calls as [[string]];
    // The first two lines of the question are skipped. Size 5 is neither the 3 that was saved nor
    // the 4 that was typed, so it is named, while the notes are what the first save left there.
    expect(question.split('\n').slice(2).sort()).toEqual(['CRM_AMOUNT_TO_PAY: 5', 'CRM_COMUN_NAME: Theirs']);
  });

  it("repeats a field's own question only where lines follow from it", async () => {
    const asks = vi.fn(async () => undefined);
    const edit = await opened({ form: { port_id: { kind: 'one', label: 'CRM_COMUN_NAME', asks } } });
    edit.form.change('port_id', [3, 'Salinas']);
    ask.mockResolvedValue(true);
    expect(await sent(edit, true, { port_id: [4, 'Posorja'] })).toEqual({ id: 5, port_id: 3 });
    // The one call comes from the change itself. No field here has an editor with lines, so
    // `lookFirst` has no reason to ask again.
    expect(asks).toHaveBeenCalledTimes(1);
  });

  it('asks again at the next try, unless its user has written on since', async () => {
    const edit = await opened(texts);
    edit.form.change('name', 'Mine');
    ask.mockResolvedValue(false);
    // The inner await gives the begun save, the outer one its end. Each try is declined, so there
    // is no write to answer.
    for (const _ of [1, 2]) await (await begun(edit, { name: 'Theirs' })).done;
    edit.form.change('name', 'Mine and theirs');
    expect(await sent(edit, true, { name: 'Theirs' })).toEqual({ id: 5, name: 'Mine and theirs' });
    expect(ask).toHaveBeenCalledTimes(2);
  });

  it('asks also where the form was left, and has read the record anew', async () => {
    const earlier = await opened(texts);
    earlier.form.change('name', 'Mine');
    const edit = editOf(texts);
    void edit.goOnFrom(earlier);
    // The new form has already read "Theirs", but its user typed over "Albatros" and never saw
    // that, so the question must still come.
    await next()[0]!.answer([{ ...record, name: 'Theirs' }]);
    ask.mockResolvedValue(true);
    expect(await sent(edit, true, { name: 'Theirs' })).toEqual({ id: 5, name: 'Mine' });
    expect(ask).toHaveBeenCalledTimes(1);
  });

  it('tells its user at their return where they have gone on to another screen', async () => {
    const edit = await opened(texts);
    edit.form.change('name', 'Mine');
    const { done, write } = await begun(edit, { name: 'Theirs' }, () => false);
    // A question would appear over another screen, so none is put: the save ends without a write
    // and is owed.
    expect([await done, write, edit.isOwed(), ask.mock.calls]).toEqual([undefined, undefined, true, []]);
    await edit.comeBack();
    expect(server.loading.showError.mock.calls).toEqual([['COMUN_CHANGED_SINCE'], ['COMUN_CHANGED_SINCE']]);
  });

  it('reads the state by which a field may lock, where its table names other fields', () => {
    void editOf({ ...texts, fields: ['name'] }).open(5);
    expect(next()[0]!.args[2]).toEqual([[5], ['name', 'state']]);
  });

  it('writes nothing that is locked by now', async () => {
    const edit = await opened(texts);
    const sold = { ...record, state: 'sold' };
    edit.form.change('name', 'Mine');
    edit.form.change('notes', 'Noted');
    const { done, write } = await begun(edit, sold);
    // Here `write` is a second read, of the whole record: the look has shown a new state, and
    // `lookFirst` reads everything before it rejects.
    await write!.answer([sold]);
    expect([await done, server.loading.showError.mock.calls]).toEqual([undefined, [['COMUN_CHANGED_SINCE']]]);
    // The locked name was taken back by the failed save, so the next one sends the notes alone.
    expect(await sent(edit, true, sold)).toEqual({ id: 5, notes: 'Noted' });
  });
});
