/*
 * Runs PipelineService against a fake server and checks both what it gives back and which requests
 * it sends, in which order. A sign-in comes before each test, since the context of later requests
 * is the session's. Then answerWith queues the replies and puts a new list of requests in place of
 * the former, and calls reads that list back as parameters. So answerWith must run before the step
 * under test, which also keeps the sign-in out of the requests examined.
 */
import { TestBed } from '@angular/core/testing';
import { OdooProvider } from '@core/server/odoo.provider';
import { beforeEach, describe, expect, it } from 'vitest';
import { fakeServer, result, type Sent } from '../../../testing/fake-server';
import { CrmDataService } from './crm-data.service';
import { PipelineService } from './pipeline.service';

/**
 * A refusal in the form of JSON-RPC: the body carries error where a success carries result.
 */
const REFUSAL = { jsonrpc: '2.0', error: { code: 200, message: 'No', data: { message: 'No' } } };

interface Params {
  method?: string;
  args: unknown[];
  kwargs: { context: Record<string, unknown> };
  domain: unknown;
}

let pipeline: PipelineService;
let requests: Sent[];

const calls = (): Params[] => requests.map(({ body }) => (JSON.parse(body) as { params: Params }).params);
/**
 * The replies go out in their order, one for each request. Once they run out a request gets
 * undefined, so a test queues as many as it expects requests.
 */
const answerWith = (...replies: unknown[]) => (requests = fakeServer(() => replies.shift()));

async function signIn(uid: number, lang: string): Promise<void> {
  answerWith(result({ uid, session_id: 'abc', user_context: { lang, tz: 'UTC', uid } }));
  await TestBed.inject(OdooProvider).login('ana', 'ana');
}

beforeEach(async () => {
  localStorage.clear();
  await signIn(7, 'es_ES');
  pipeline = TestBed.inject(PipelineService);
});

describe('a step of the pipeline', () => {
  // The last reply of each row is the one that fails, and the methods end with the call that got
  // it. A refused create, for one, must not be followed by the wizard's button.
  it.each<[string, () => Promise<void>, unknown[], string[]]>([
    ['defaults of a conversion', () => pipeline.convert(4), [REFUSAL], ['default_get']],
    ['refused wizard', () => pipeline.convert(4), [result({}), REFUSAL], ['default_get', 'create']],
    ['wizard answered with false', () => pipeline.convert(4), [result({}), result(false)], ['default_get', 'create']],
    ['loss answered with false', () => pipeline.markLost(4, 2), [result(false)], ['create']],
    ['stage answered with false', () => pipeline.changeStage(4, 2), [result(false)], ['write']],
  ])('fails and sends no more: %s', async (_, step, replies, methods) => {
    answerWith(...replies);
    await expect(step()).rejects.toBeDefined();
    expect(calls().map(({ method }) => method)).toEqual(methods);
  });

  // The 31 is the new wizard's id, on which the button is then pressed. JSON drops the undefined
  // reason, so the server gets an empty object.
  it('loses without a reason, and a button that answers false has succeeded', async () => {
    answerWith(result(31), result(false));
    await pipeline.markLost(4);
    const [create, press] = calls();
    expect(create!.args).toEqual([{}]);
    expect(press!.args).toEqual([[31], expect.objectContaining({ active_ids: [4], default_lead_id: 4, uid: 7 })]);
  });

  // Both missing pairs become false. No stage has the id false, and the team test then stands
  // there twice, so only stages without a team remain.
  it('asks for the stages of no team where the opportunity has neither team nor stage', async () => {
    answerWith(result({ records: [{ id: 1, display_name: 'New' }] }));
    expect(await pipeline.stagesFor({ stage_id: false, team_id: false })).toEqual([[1, 'New']]);
    expect(JSON.stringify(calls()[0]!.domain)).toBe(
      '["|",["id","=",false],"|",["team_id","=",false],["team_id","=",false]]',
    );
  });

  it('starts a quotation without a customer where the opportunity has none', async () => {
    answerWith(
      result([{ id: 4, partner_id: false, team_id: [2, 'Events'] }]),
      result({ state: 'draft', partner_id: 99 }),
    );
    const values = await pipeline.quotationFor(4);
    expect(values).toEqual({ state: 'draft', partner_id: false, order_line: [] });
    const { context } = calls()[1]!.kwargs;
    expect(context).toMatchObject({ default_opportunity_id: 4, default_team_id: 2 });
    // The test with "in" finds a key whatever its value, so a false sent for the missing customer
    // would fail here too.
    expect('default_partner_id' in context || 'default_supervisory' in context).toBe(false);
  });

  it.each([
    [
      { value: { email_from: 'a@b.example', phone: '5', partner_name: 'Mill' } },
      { email_from: 'a@b.example', phone: '5' },
    ],
    [{ value: { email_from: false, phone: '5' } }, { phone: '5' }],
    [false, {}],
  ])('takes from the answer %j only a filled e-mail and phone', async (answer, contact) => {
    answerWith(result(answer));
    // A strict comparison also fails on a key that is present but undefined, so what the customer
    // lacks must be left out altogether.
    expect(await pipeline.contactOf([9, 'Mill'], 0)).toStrictEqual(contact);
    expect(calls()[0]!.args.slice(0, 3)).toEqual([
      [],
      expect.objectContaining({ id: false, partner_id: 9 }),
      'partner_id',
    ]);
  });
});

// The service is injected under user 7 and used after user 8 has signed in: a context kept from
// its creation would still name the first user and es_ES.
it('a new opportunity belongs to whoever is signed in now', async () => {
  const crm = TestBed.inject(CrmDataService);
  await signIn(8, 'en_US');
  answerWith(result({}));
  await crm.getDefaultEditOpportunity();
  expect(calls()[0]!.kwargs.context).toMatchObject({ uid: 8, default_user_id: 8, lang: 'en_US', tz: false });
});
