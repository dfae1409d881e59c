/*
 * Runs the payment chain against a server whose steps write their names into a list, which shows
 * what was requested and in what order. A step can be made to fail once, and paying again then
 * shows what is repeated. Several cases follow a lost validation, where the server's last order
 * decides whether the payment went through.
 */
import { HttpFailure, toOdooError } from '@core/server/failures';
import { describe, expect, it, vi } from 'vitest';
import type { OnepageConfirmationInfo, PaymentAcquirer } from './onepage-data.service';
import { OtherAmount, PaymentChain, type PaymentServer } from './payment-chain';

const input = (name: string, value: string, more = '') => `<input name="${name}" value="${value}" ${more}>`;
/**
 * Lacks the currency, so that a case can omit or disable it; `A&amp;B` reads as `A&B` once parsed.
 */
const FOUR =
  input('amount', '9.50') + input('csrf_token', 't') + input('reference', 'A&amp;B') + input('return_url', '/x');
/**
 * The second `amount` and `other` must not be posted: the chain takes the first value of each name
 * it knows.
 */
const FORM = `<form>${FOUR}${input('currency', 'USD')}${input('amount', '0')}${input('other', '1')}</form>`;

/**
 * Both sides are compared with two decimals, so 9.5 matches the form's "9.50".
 */
const TOTAL = 9.5;

function chainOn(server: PaymentServer, note = 'x'): PaymentChain {
  const chain = new PaymentChain(7, server);
  chain.method.set({ id: 1 } as PaymentAcquirer);
  chain.note.set(note);
  return chain;
}

function shop({ html = FORM, failsOnce = '', note = 'x' } = {}) {
  const sent: string[] = [];
  const step =
    <T>(name: string, reply: T) =>
    async () => {
      // True at the first call only, so a second run gets past this step. The failed call is
      // listed too.
      const fails = name === failsOnce && !sent.includes(name);
      sent.push(name);
      if (fails) throw new Error(name);
      return reply;
    };
  const server = {
    setOnepagePaymentPay: step('form', html),
    sendPaymentFeedback: vi.fn<PaymentServer['sendPaymentFeedback']>(step('feedback', {})),
    validatePayment: step('validate', {}),
    setOnepagePaymentConfirmation: step('confirm', { order: [] }),
    setOnepageObservation: step('note', true),
  };
  return { sent, server, chain: chainOn(server, note) };
}

describe('the payment chain', () => {
  it('posts the five fields of the first form in their order, and no empty note', async () => {
    const { chain, server, sent } = shop({ html: `${FORM}<form>${input('currency', 'EUR')}</form>`, note: '' });
    await chain.pay(TOTAL);
    // `%26` shows that the reference was decoded from HTML and encoded anew, and USD that the
    // second form was left alone.
    expect(String(server.sendPaymentFeedback.mock.calls[0]![0])).toBe(
      'csrf_token=t&return_url=%2Fx&reference=A%26B&amount=9.50&currency=USD',
    );
    expect(sent).toEqual(['form', 'feedback', 'validate', 'confirm']);
  });

  // `FormData` leaves out a disabled input, so it counts as missing.
  it.each([
    ['no form', FOUR],
    ['a missing field', `<form>${FOUR}</form>`],
    ['a disabled field', `<form>${FOUR}${input('currency', 'USD', 'disabled')}</form>`],
  ])('posts nothing after %s', async (_name, html) => {
    const { chain, sent } = shop({ html });
    await expect(chain.pay(TOTAL)).rejects.toThrow();
    expect(sent).toEqual(['form']);
  });

  it('posts nothing when the server asks for another amount than the one shown', async () => {
    const { chain, sent } = shop();
    await expect(chain.pay(9.4)).rejects.toBeInstanceOf(OtherAmount);
    expect(sent).toEqual(['form']);
  });

  // After a failed feedback the next run starts over at the form. A failed validation first asks
  // for the last order, finds an empty list, and starts over too. A failed confirmation comes
  // after the order was placed, so that request alone is repeated. The note of one blank isn't
  // empty and is sent.
  it.each([
    ['feedback', 'form feedback form feedback validate confirm note'],
    ['validate', 'form feedback validate confirm form feedback validate confirm note'],
    ['confirm', 'form feedback validate confirm confirm note'],
  ])('repeats what is still open after a failed %s', async (failsOnce, expected) => {
    const { chain, sent } = shop({ failsOnce, note: ' ' });
    await expect(chain.pay(TOTAL)).rejects.toThrow(failsOnce);
    expect(chain.confirmation()).toBeUndefined();
    await chain.pay(TOTAL);
    expect(sent.join(' ')).toBe(expected);
  });

  // A lost validation leaves a doubt, which the last order settles if its id is the chain's 7.
  // After a lost feedback there is no doubt, so even order 7 proves nothing.
  it.each([
    { lost: 'validate', lastOrder: 7, isConfirmed: true },
    { lost: 'validate', lastOrder: 7, isConfirmed: true, next: async () => '<h1>Your cart is empty</h1>' },
    { lost: 'validate', lastOrder: 6, isConfirmed: false },
    { lost: 'feedback', lastOrder: 7, isConfirmed: false },
  ])(
    'fails after a lost $lost, and order $lastOrder was placed last',
    async ({ lost, lastOrder, isConfirmed, next }) => {
      const { server, sent } = shop({ failsOnce: lost });
      // The chain calls the server through this object, so the methods replaced below take effect
      // in its later runs.
      const asked: PaymentServer = { ...server };
      const chain = chainOn(asked);
      await expect(chain.pay(TOTAL)).rejects.toThrow(lost);

      const [refusal, lineFailure] = [toOdooError({ message: 'The cart is empty.' }), new Error('line')];
      asked.setOnepagePaymentPay = next ?? (() => Promise.reject(refusal));
      asked.setOnepagePaymentConfirmation = () => Promise.reject(lineFailure);
      // In doubt, a confirmation that can't be read settles nothing, so its own failure is told;
      // without doubt it isn't asked for.
      await expect(chain.pay(TOTAL)).rejects.toBe(lost === 'validate' ? lineFailure : refusal);
      asked.setOnepagePaymentConfirmation = async () => ({ order: [{ id: lastOrder }] }) as OnepageConfirmationInfo;
      const hasSucceeded = await chain.pay(TOTAL).then(
        () => true,
        () => false,
      );
      expect([hasSucceeded, !!chain.confirmation(), sent.includes('note')]).toEqual(Array(3).fill(isConfirmed));
    },
  );

  it('tells of another amount also who has no earlier order, after a lost validation', async () => {
    const { server } = shop({ failsOnce: 'validate' });
    // A 404 counts as the answer that there is no last order, so the chain throws what stopped it
    // and not this failure.
    const noOrder = new HttpFailure(404, 'Not Found', '/app/shop/confirmation', {});
    const chain = chainOn({ ...server, setOnepagePaymentConfirmation: () => Promise.reject(noOrder) });
    await expect(chain.pay(TOTAL)).rejects.toThrow('validate');
    await expect(chain.pay(9.4)).rejects.toBeInstanceOf(OtherAmount);
  });

  it('finds its order placed though the answer to the validation was lost', async () => {
    const { server, sent } = shop({ failsOnce: 'validate' });
    const confirmation = { order: [{ id: 7 }] } as OnepageConfirmationInfo;
    const chain = chainOn({ ...server, setOnepagePaymentConfirmation: async () => confirmation });
    expect(await chain.pay(TOTAL)).toBe(confirmation);
    expect(sent).toEqual(['form', 'feedback', 'validate', 'note']);
  });

  it('confirms the order though the note is lost, which can be sent again', async () => {
    const { chain, sent } = shop({ failsOnce: 'note' });
    expect(await chain.pay(TOTAL)).toEqual({ order: [] });
    // `pay` doesn't wait for the note: whether it arrived is known once `noting` has ended.
    await chain.noting;
    expect(chain.isNoteLost()).toBe(true);
    chain.sendNote();
    await chain.noting;
    expect([sent.slice(-3), chain.isNoteLost()]).toEqual([['confirm', 'note', 'note'], false]);
  });
});
