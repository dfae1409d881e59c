/*
 * Supplies the starting values of a sale order and the buttons that move its state. Draft or sent
 * goes to sale, and sale to done; cancelling is possible from draft, sent or sale, and only a
 * cancelled order returns to draft.
 */
import { now } from '../../orm/dates.ts';
import type { Method } from '../../orm/declaration.ts';
import type { Rec } from '../../orm/record.ts';
import { toId } from '../../orm/values.ts';
import { button, refuseFor } from '../../orm/workflow.ts';
import { isSameKind } from '../products/prices.ts';
import { refuseWhileInvoiced, WRONG_STATE as refusal } from './order-rules.ts';

/** The steps of a quotation, from its defaults to the locked order. */
export const saleMethods: Record<string, Method> = {
  // An opportunity names its customer as the supervisor, where the field holds a user.
  default_get: ({ env, model, args }) => {
    // Taken out of the rest, so that a partner without a user leaves the field unset instead of
    // holding a partner's id.
    const { supervisory, ...values } = model.defaults(args[0]);
    const user = env.record('res.partner', toId(supervisory) ?? 0)?.one('user_ids');
    return user ? { ...values, supervisory: user.id } : values;
  },
  action_confirm: button({
    from: 'draft sent',
    to: 'sale',
    refusal,
    run: (order) => {
      // Needed apart from the unit check below, since `every` is true for an empty list.
      if (!order.one('order_line')) {
        refuseFor(order, {
          es: 'No se puede confirmar una cotización sin líneas.',
          en: 'A quotation without lines cannot be confirmed.',
          zh: '無法確認沒有明細行的報價單。',
        });
      }
      // A line without a product, or whose product has no unit, is compared with its own unit.
      const isSold = (line: Rec): boolean =>
        isSameKind(line.one('product_uom'), line.one('product_id')?.one('uom_id') ?? line.one('product_uom'));
      if (!order.many('order_line').every(isSold)) {
        refuseFor(order, {
          es: 'la unidad de una línea no es de la clase de su producto.',
          en: "the unit of a line isn't of its product's kind.",
          zh: '明細行的單位與產品的單位類別不符。',
        });
      }
      // Stamped only after both checks. The shop's `placeOrder` sets state and date itself,
      // without passing through here.
      order.set({ confirmation_date: now() });
    },
  }),
  action_cancel: button({ from: 'draft sent sale', to: 'cancel', refusal, run: refuseWhileInvoiced }),
  action_draft: button({ from: 'cancel', to: 'draft', refusal }),
  action_done: button({ from: 'sale', to: 'done', refusal }),
};
