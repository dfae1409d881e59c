/*
 * Tests the wizard, the composer and the message list against one mocked `OdooProvider`. The
 * wizard is built directly and judged by its requests and results, the two components are created
 * in the `TestBed` and judged by their DOM. The mock is shared by all tests: its functions are
 * reset before each, and a test prepares its answers before the code asks for them. As these
 * arrive through promises, the component tests wait for a state of the DOM with `eventually` or
 * `until`.
 */
import { TestBed } from '@angular/core/testing';
import { OdooProvider } from '@core/server/odoo.provider';
import { UsersService } from '@core/session/users.service';
import { NEVER } from 'rxjs';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { eventually, until } from '../../../../testing/waiting';
import { MailMessageAddPagePage } from './mail-message-add-page.page';
import { MailMessageListComponent } from './mail-message-list.component';
import { MessageWizard, type ThreadRecord } from './message-wizard';

const odoo = {
  call: vi.fn(),
  callCreate: vi.fn(),
  callPlain: vi.fn(),
  sendRequest: vi.fn(),
  getContext: vi.fn(),
  session: new AbortController().signal,
};
const wizard = (record: ThreadRecord) => new MessageWizard(odoo as unknown as OdooProvider, 'crm.lead', record);
beforeEach(() => {
  // This also takes away the prepared return values, so the context has to be given again
  // afterwards.
  vi.resetAllMocks();
  odoo.getContext.mockReturnValue({ uid: 6, lang: 'es_ES' });
});

describe('a new message', () => {
  const defaults = { res_id: 2, email_from: 'Ana <ana@velquin.example>', partner_ids: [], parent_id: false };
  const message = { partnerids: [[7, 'Acme']] as [number, string][], subject: ' ', body: '1 < 2\n<script>x</script>' };

  // The record's address only decides whether a sender is named at all: where it has one, the
  // address of the defaults is sent; where it is missing or `false`, the key is left out.
  it.each([
    ["the sender's own address", { id: 2, email_from: 'customer@acme.example' }, defaults.email_from],
    ['no address on a record without one', { id: 2 }, undefined],
    ['no address on a record whose own is empty', { id: 2, email_from: false as const }, undefined],
  ])('is posted as typed, with %s', async (_, record, email_from) => {
    odoo.callCreate.mockResolvedValue(31);
    await wizard(record).send(message, defaults);
    const [model, method, [values], { context }] = odoo.callCreate.mock.calls[0]!;
    expect([model, method]).toEqual(['mail.compose.message', 'create']);
    // The pair of 7 and `Acme` is reduced to its id in a command that replaces the recipients. The
    // subject of one space passes unchanged, as the wizard itself doesn't check the message.
    expect(values).toMatchObject({ partner_ids: [[6, false, [7]]], res_id: 2, model: 'crm.lead', subject: ' ' });
    // Typed markup is escaped and the line break becomes a tag, so the reader sees the text as it
    // was written.
    expect(values.body).toBe('1 &lt; 2<br>&lt;script&gt;x&lt;/script&gt;');
    expect(values.email_from).toBe(email_from);
    // The 31 that came from `create` is the record on which the button is called, so the second
    // request can't go out before the first is answered.
    expect(odoo.sendRequest).toHaveBeenCalledWith('/web/dataset/call_button', {
      model: 'mail.compose.message',
      method: 'send_mail_action',
      domain_id: null,
      context_id: 6,
      args: [[31], { ...context, uid: 6 }],
    });
  });

  it('is not sent when the server refused it', async () => {
    // With `false` in place of an id, `send` has to reject before it reaches the button call.
    odoo.callCreate.mockResolvedValue(false);
    await expect(wizard({ id: 2 }).send(message, defaults)).rejects.toThrow();
    expect(odoo.sendRequest).not.toHaveBeenCalled();
  });

  it('suggests only people who can be chosen', async () => {
    // The first row is kept and cut to its id and name; the second has `false` for an id and is
    // filtered out.
    odoo.callPlain.mockResolvedValue({
      2: [
        [7, 'Acme', 'Customer'],
        [false, 'new@acme.example', 'Mail'],
      ],
    });
    expect(await wizard({ id: 2 }).suggestions(defaults)).toEqual([[7, 'Acme']]);
    // An answer without an entry for record 2 counts as no suggestions, not as a failure.
    odoo.callPlain.mockResolvedValue({});
    expect(await wizard({ id: 2 }).suggestions(defaults)).toEqual([]);
  });
});

describe('the composer', () => {
  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        { provide: OdooProvider, useValue: odoo },
        { provide: UsersService, useValue: {} },
      ],
    });
  });

  // Opens one more composer on the same lead. Earlier ones aren't destroyed and the services stay
  // those of the test, so a draft carries over from one call to the next.
  async function open(subject: string, partner: string) {
    // Only the defaults matter here; any other request through `call` gets an empty list.
    odoo.call.mockImplementation((_, method) =>
      Promise.resolve(method === 'default_get' ? { res_id: 2, subject } : []),
    );
    odoo.callPlain.mockResolvedValue({ 2: [[7, partner]] });
    const fixture = TestBed.createComponent(MailMessageAddPagePage);
    fixture.componentRef.setInput('data', { id: 2 });
    fixture.componentRef.setInput('main_model', 'crm.lead');
    const element = fixture.nativeElement as HTMLElement;
    const recipients = () => element.querySelector('app-select .field > span')!.textContent;
    // The recipients are proposed after the subject, so once this partner shows, both proposals
    // have arrived.
    await eventually(async () => (await fixture.whenStable(), expect(recipients()).toBe(partner)));
    const field = (name: string) =>
      element.querySelector<HTMLInputElement>(`edit-field[name=${name}] :is(input, textarea)`)!;
    const type = (name: string, text: string) => {
      field(name).value = text;
      // Setting `value` from code fires no event, and the form would not learn of the text.
      field(name).dispatchEvent(new Event('input'));
    };
    return { field, type };
  }

  it('opens again with what was typed, and with the proposals of today', async () => {
    const first = await open('Re: Boda', 'Ana');
    first.type('body', 'Hola');
    const second = await open('Re: Bautizo', 'Luis');
    // The subject was never typed in, so it follows the new proposal, while the typed body stays.
    expect([second.field('subject').value, second.field('body').value]).toEqual(['Re: Bautizo', 'Hola']);
    second.type('subject', 'Precios');
    const third = await open('Re: Boda', 'Ana');
    // Since `Precios` was typed, a further proposal no longer replaces the subject.
    expect([third.field('subject').value, third.field('body').value]).toEqual(['Precios', 'Hola']);
  });

  it('keeps a text from other users', async () => {
    (await open('Re: Boda', 'Ana')).type('body', 'Hola');
    // The mocked user id stays 6, so it is the new session signal alone that parts the two drafts.
    odoo.session = new AbortController().signal;
    expect((await open('Re: Boda', 'Ana')).field('body').value).toBe('');
  });
});

describe('the messages on a record', () => {
  // Both changes carry markup, with different results expected: that of `Stage` appears as literal
  // text, that of `Note` as a bold word without its script.
  const message = {
    ...{ id: 1, author_avatar: false, author_id: [7, 'Ana <script>harm()</script>'], date: false, body: '<p>Hola</p>' },
    subtype_id: false,
    tracking_value_ids: [
      { changed_field: 'Stage', old_value: 'New', new_value: '<b>Won</b>' },
      { changed_field: 'Note', old_value: '', new_value: '<b>Call</b><script>harm()</script>' },
    ],
  };
  // `ready` belongs to the first record; a test that looks at the states in between leaves it
  // unawaited and polls the DOM.
  function show(record: ThreadRecord) {
    TestBed.configureTestingModule({
      providers: [
        { provide: OdooProvider, useValue: odoo },
        { provide: UsersService, useValue: { getUserState: () => NEVER } },
      ],
    });
    const fixture = TestBed.createComponent(MailMessageListComponent);
    const update = (data: ThreadRecord) => (fixture.componentRef.setInput('data', data), fixture.whenStable());
    return { element: fixture.nativeElement as HTMLElement, update, ready: update(record) };
  }

  it('shows changes, and runs nothing', async () => {
    odoo.call.mockResolvedValue([message]);
    const { element, ready } = show({ id: 2, message_ids: [1] });
    await ready;
    await until(() => element.querySelector('.changes b'));
    expect(element.querySelector('.author')?.textContent).toBe(message.author_id[1]);
    expect(element.querySelector('script')).toBeNull();
    expect(element.querySelector('.changes')?.textContent?.replace(/\s+/g, ' ')).toContain('Stage: New <b>Won</b>');
    expect([...element.querySelectorAll('.changes b')].map((bold) => bold.textContent)).toEqual(['Call']);
  });

  it('shows the newest answer, and keeps it when a later read fails', async () => {
    let answerFirst: (messages: unknown) => void = () => undefined;
    // The first read is held open, so that it can be answered after the second.
    odoo.call.mockReturnValueOnce(new Promise((resolve) => (answerFirst = resolve)));
    odoo.call.mockResolvedValueOnce([{ ...message, author_id: [8, 'Luis'] }]);
    const { element, ready, update } = show({ id: 2, message_ids: [1] });
    await ready;
    // The ids are equal but the array is a new one, which is enough for the effect to read again.
    await update({ id: 2, message_ids: [1] });
    // By now a newer read has started, so this answer is dropped and `Luis` isn't replaced by the
    // older author.
    answerFirst([message]);
    // A failure sets no messages, and the record's id is unchanged, so the rows of the second read
    // remain.
    odoo.call.mockRejectedValueOnce(new Error());
    await update({ id: 2, message_ids: [1] });
    expect(odoo.call).toHaveBeenCalledTimes(3);
    expect(element.querySelector('.author')?.textContent).toBe('Luis');
  });

  it('never shows those of the record before', async () => {
    odoo.call.mockResolvedValueOnce([message]);
    const { element, update } = show({ id: 2, message_ids: [1] });
    await until(() => element.querySelector('.author'));
    odoo.call.mockRejectedValueOnce(new Error());
    // The new id empties the list at once; the failed read then has nothing of record 2 to leave
    // standing.
    void update({ id: 3, message_ids: [4] });
    await eventually(() => expect(element.textContent).toContain('COMUN_LOADING_DATA_ERROR'));
    expect(element.querySelector('.author')).toBeNull();
  });

  it('says whether there are none or the line failed', async () => {
    odoo.call.mockRejectedValueOnce(new Error());
    odoo.call.mockResolvedValueOnce([]);
    // An empty array is truthy, so the list is read even for a record without message ids. That
    // read takes the prepared failure, and the click below takes the empty answer.
    const { element } = show({ id: 2, message_ids: [] });
    await eventually(() => expect(element.textContent).toContain('COMUN_LOADING_DATA_ERROR'));
    element.querySelector<HTMLElement>('app-read-failure button')!.click();
    await eventually(() => expect(element.textContent).toContain('COMUN_LABEL_NODATALIST'));
  });
});
