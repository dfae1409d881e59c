/*
 * Declares products with their units, price lists and vendor prices. A template holds nearly all
 * the data, and each variant hangs on one template, which also decides who may change or delete
 * the variant. The two kinds of price step are ordered by falling minimum because the price
 * functions take the first step that the quantity reaches: with minimums of 10 and 1, a quantity
 * of 12 has to meet the 10 first. lst_price and website_price are computed from list_price, so a
 * product has one sale price to maintain.
 */
import type { Area } from '../../area.ts';
import { keepsContacts } from '../../base/people.ts';
import { administers } from '../network/directory.ts';
import { pageAddress, voteFields } from '../network/votes.ts';
import type { Right } from '../../orm/declaration.ts';
import {
  allOf,
  booleans,
  chars,
  computed,
  count,
  dates,
  emptyLists,
  floats,
  integers,
  many2many,
  many2one,
  one2many,
  pictures,
  selection,
  untyped,
} from '../../orm/fields.ts';
import type { Rec } from '../../orm/record.ts';
import { both, creator, either, keptBy, nobody, through } from '../../orm/rights.ts';
import { thread } from '../messaging/thread-fields.ts';
import { datePublication, offeringGroup, offersThere, productDefaults } from './services.ts';

/** Products are kept by sellers and buyers, services by the group that offers them. */
const keepsProduct: Right = either(creator, keepsContacts, (env, product) => {
  // The last of three ways to the right: whoever created the product or keeps contacts has it
  // already. A product without a group, or a check with no product at hand, gives undefined here
  // and so grants nothing, which leaves plain products to the first two.
  const group = product?.one('generic_group_id');
  return group !== undefined && administers(env, group);
});

/** What is sold is a variant, so every product has at least one. */
function addVariant(product: Rec): void {
  // This runs at each save, so it has to look first: without the test, a product saved three times
  // would have three variants. A product that has lost its last variant gets a new one the next
  // time it is saved.
  if (!product.many('product_variant_ids').length) {
    // The access rule of product.product lets nobody create a variant, so a user's own environment
    // would be refused here; the trusted one gets past that rule. The link to the template is the
    // one value needed, and it is also what makes the variant appear in product_variant_ids, so
    // that the next save finds it.
    product.env.trust().model('product.product').create({ product_tmpl_id: product.id });
  }
}

/** Products, and the services that businesses of the network offer. */
export const products: Area = {
  models: {
    'product.category': {
      access: keptBy(keepsContacts),
      fields: allOf(chars('name'), {
        type: computed('char', () => 'normal'),
        parent_id: many2one('product.category'),
      }),
    },
    'uom.uom': {
      access: keptBy(nobody),
      order: 'id',
      fields: allOf(
        chars('name'),
        booleans('active'), // Units of one category count each other: a dozen is 12 pieces.
        chars('category'),
        floats('factor'),
      ),
    },
    'product.pricelist': {
      access: keptBy(keepsContacts),
      order: 'id',
      fields: allOf(chars('name'), {
        discount_policy: selection('with_discount without_discount', { initial: 'with_discount' }),
        item_ids: one2many('product.pricelist.item', 'pricelist_id'),
      }),
    },
    'product.pricelist.item': {
      access: keptBy(keepsContacts),
      order: 'min_quantity desc, id',
      fields: allOf(
        { pricelist_id: many2one('product.pricelist', { onDelete: 'cascade' }) },
        integers('min_quantity'),
        floats('percent_price'),
        dates('date_end'),
      ),
    },
    'product.supplierinfo': {
      access: keptBy(keepsContacts),
      order: 'min_qty desc, id',
      fields: allOf(
        {
          product_tmpl_id: many2one('product.template', { onDelete: 'cascade' }),
          vendor_id: many2one('res.partner'),
        },
        floats('price min_qty'),
        {
          currency_id: many2one('res.currency'),
        },
        dates('date_start'),
      ),
    },
    'product.template': {
      access: { create: offersThere, write: both(keepsProduct, offersThere), unlink: keepsProduct },
      order: 'name',
      searched: ['default_code', 'barcode'],
      // Both steps need a stored product: the variant refers to its id, and the date depends on
      // the values it was saved with.
      saved: (product) => {
        addVariant(product);
        // A service published by a group gets the date_published that the lists can sort by. A
        // product without a group gets none, even when website_published is set.
        datePublication(product);
      },
      methods: { default_get: productDefaults },
      fields: allOf(
        {
          display_name: computed('char', (product) => product.name, { unsorted: true }),
        },
        chars('name description_sale type default_code purchase_method invoice_policy barcode'),
        booleans('sale_ok purchase_ok active website_published event_ok intercompany'),
        integers('views sale_delay'),
        floats('list_price qty_available weight'),
        floats('standard_price employee_commission_percent', { visibleTo: keepsContacts }),
        dates('date_published'),
        {
          generic_group_id: many2one('generic.group', { initial: offeringGroup }),
          currency_id: many2one('res.currency'),
          country_id: many2one('res.country'),
          company_id: many2one('res.company'),
          alternative_product_ids: many2many('product.template'),
          categ_id: many2one('product.category'),
          uom_id: many2one('uom.uom'),
          uom_po_id: many2one('uom.uom'),
          taxes_id: many2many('account.tax'),
          supplier_taxes_id: many2many('account.tax'),
        },
        pictures('image image_medium image_small image_banner'),
        thread,
        voteFields,
        chars(
          'tracking valuation cost_method property_valuation property_cost_method description_purchase description_picking',
        ),
        chars('sale_line_warn sale_line_warn_msg purchase_line_warn purchase_line_warn_msg fe_aux_code track_service'),
        chars('availability availability_warning purchase_requisition facebook instagram twitter linkedin'),
        floats('incoming_qty outgoing_qty virtual_available volume warranty reordering_min_qty reordering_max_qty'),
        {
          seller_ids: one2many('product.supplierinfo', 'product_tmpl_id'),
          product_variant_ids: one2many('product.product', 'product_tmpl_id'),
          product_variant_count: count('product_variant_ids'),
          lst_price: computed('float', (product) => product.get('list_price')),
          website_price: computed('float', (product) => product.get('list_price')),
          website_url: computed('char', (product) => pageAddress(product, 'services')),
        },
      ),
      placeholders: {
        ...untyped('property_account_income_id property_account_expense_id property_account_creditor_price_difference'),
        ...untyped('property_stock_account_input property_stock_account_output property_stock_procurement'),
        ...untyped('property_stock_production property_stock_inventory'),
        ...emptyLists('item_ids route_ids route_from_categ_ids packaging_ids attribute_line_ids'),
      },
    },
    'product.product': {
      access: {
        create: nobody,
        write: through('product_tmpl_id', keepsProduct),
        unlink: through('product_tmpl_id', keepsProduct),
      },
      lender: 'product_tmpl_id',
      // A variant has just two fields of its own, active and the link, so it is presented by its
      // template. The default_code and barcode searched below are likewise declared on the
      // template. Deleting the template deletes its variants through the cascade, so none is left
      // without a face.
      face: (product) => product.one('product_tmpl_id'),
      searched: ['default_code', 'barcode'],
      fields: allOf(booleans('active'), {
        product_tmpl_id: many2one('product.template', { onDelete: 'cascade' }),
      }),
    },
  },
};
