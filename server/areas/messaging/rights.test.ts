/*
 * Checks, within one process and without a server, who may read or change messages, chat seats and
 * notices. One application serves both tests, and each question is put through the environment of
 * a chosen user, so a differing answer comes from that user's rights over the same data.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Application } from '../../application.ts';
import { areas } from '../areas.ts';

const app = new Application({ pollSeconds: 1 }, areas);
const [DEMO, ANA, LUIS] = [2, 3, 4].map((uid) => app.env(uid));

test('people read their own chats, and messages on records that they may read', () => {
  const messages = (env: typeof DEMO, model: string, id?: number): number =>
    env.model('mail.message').search([['model', '=', model], ...(id ? [['res_id', '=', id]] : [])]).length;
  const demoWithLuis = 2;
  // Shows that there is something to see, since the equal counts asked for next would also hold
  // between two zeros.
  assert.ok(messages(DEMO, 'mail.channel', demoWithLuis) > 0);
  assert.equal(messages(LUIS, 'mail.channel', demoWithLuis), messages(DEMO, 'mail.channel', demoWithLuis));
  assert.equal(messages(ANA, 'mail.channel', demoWithLuis), 0);
  assert.ok(messages(LUIS, 'crm.lead') > 0);
  assert.equal(messages(ANA, 'crm.lead'), 0);
  assert.ok(messages(ANA, 'wall.news') > 0);
});

test("nobody reads another's notices, nor marks, moves or signs what others wrote", () => {
  const notices = DEMO.model('mail.message').search([
    ['needaction', '=', true],
    ['model', '=', false],
  ]);
  // With no notices the loop below would run zero times and prove nothing.
  assert.ok(notices.length > 0);
  for (const { id } of notices) assert.throws(() => LUIS.model('mail.message').read([id]), /mail\.message/);
  const [seat] = DEMO.model('mail.channel.partner').search();
  assert.throws(() => ANA.model('mail.channel.partner').write([seat.id], { is_pinned: false }), /mail\.channel/);
  assert.throws(() => ANA.model('mail.message').create({ author_id: DEMO.partnerId, body: 'Hi' }), /mail\.message/);
});
