/*
 * Pins what the data services put on the line, so that a changed path, parameter, key order or
 * model field set fails a test. Before each test a fake server starts to record requests and a
 * sign-in goes through it, since the expected calls carry that session's user and context. Each
 * row of `cases` holds a call and the path and text it must produce; `sent` makes the call and
 * cuts the last recorded request down to that pair. The tests after the table check the checkout's
 * query, the make-up of the larger models and the addresses of pictures.
 */
import { TestBed } from '@angular/core/testing';
import { OdooProvider } from '@core/server/odoo.provider';
import { beforeEach, describe, expect, it } from 'vitest';
import { fakeServer, result, type Sent } from '../../testing/fake-server';
import { BusinessDataService } from './directory/business-data.service';
import { businessModel } from './directory/business.models';
import type { GenericGroupCreateForm } from './directory/directory.provider';
import { GroupsDataService } from './directory/groups-data.service';
import { MembersDataService } from './directory/members-data.service';
import { membersListModel } from './directory/members.models';
import { OrganizationsDataService } from './directory/organizations-data.service';
import { ServicesDataService } from './directory/services-data.service';
import { productDefaultGetModel, servicesListModel } from './directory/services.models';
import { VantorDataService } from './directory/vantor-data.service';
import { EventsDataService } from './events/events-data.service';
import { eventTicketList } from './events/events.models';
import { eventListModel } from './events/events.models';
import { CartDataService } from './shop/cart-data.service';
import { OnepageDataService } from './shop/onepage-data.service';
import { WallDataService } from './wall/wall-data.service';

/**
 * The sign-in's answer. Its uid comes back in the expected calls: `getListGenericGroupsAdmin()`
 * without an argument must read user 7, while the same question with 9 reads user 9.
 */
const SESSION = { uid: 7, session_id: 'abc', user_context: { lang: 'es_ES', tz: 'UTC', uid: 7, company: 3 } };
/**
 * Compared as text, so the order of the keys in `user_context` counts, not just their values.
 */
const CONTEXT = JSON.stringify(SESSION.user_context);

/**
 * Replaced before each test, so no test sees the requests of another.
 */
let requests: Sent[];

// The storage is emptied first, so that nothing kept by an earlier test reaches this sign-in.
beforeEach(async () => {
  localStorage.clear();
  // Apart from the sign-in, any address gets the same one-record list. The replies carry no
  // meaning here: the table judges only what was asked.
  requests = fakeServer(({ url }) => result(url.endsWith('/authenticate') ? SESSION : [{ id: 1 }]));

  // Has to be finished before a service is asked, as the expected model calls hold the uid and
  // context of this session. Its own request is recorded too.
  await TestBed.inject(OdooProvider).login('ana', 'ana');
});

/** Asks a service and tells what went over the line: the path, and the form's fields or the call's parameters. */
async function sent(ask: () => Promise<unknown>): Promise<[path: string, what: string]> {
  // The request is looked up only once the service has its answer. The last one is taken because
  // the sign-in stands before it in the list; of a service that sent several, only the final one
  // would be judged.
  await ask();
  const { url, headers, body } = requests.at(-1)!;
  const path = url.replace(location.origin, '');
  // The Accept header tells form requests from JSON calls. The fields become name and value pairs
  // joined by spaces: `page=1` gives `page 1`, an empty body gives an empty text, and an empty
  // value leaves two spaces in a row.
  if (headers['Accept'] === 'application/json') return [path, [...new URLSearchParams(body)].flat().join(' ')];
  // Takes off the JSON-RPC envelope and its closing brace:
  // `{"jsonrpc":"2.0","method":"call","params":{"id":8}}` becomes `{"id":8}`. This works only
  // while `params` is the envelope's last key.
  return [path, body.replace('{"jsonrpc":"2.0","method":"call","params":', '').slice(0, -1)];
}

/**
 * Called inside the functions of the table, not while the table is built: at that time no test has
 * signed in yet.
 */
const of = <T>(service: new () => T): T => TestBed.inject(service);
/**
 * `args` is JSON text and is put in as it stands. `context` is replaced where a call departs from
 * the session's: the ticket read adds `asAdmin`, and the product defaults send `tz` as false, no
 * company and two keys of their own.
 */
const modelCall = (model: string, method: string, args: string, context = CONTEXT) =>
  `{"model":"${model}","method":"${method}","args":${args},"kwargs":{"context":${context}}}`;

/**
 * Page 0 and the empty sorting must not show up in the request, while the empty search must: the
 * expected text is `search [] fields {"items":["name"],"pager":[]} step 5`.
 */
const anyPage = { step: 5, page: 0, sorting: '', fields: { items: ['name'], pager: [] as [] }, search: [] };
/**
 * Holds the values that are easily spoilt on the way: a null, a list, empty texts, and an
 * ampersand and an accent that have to survive the form's encoding.
 */
const form: GenericGroupCreateForm = {
  entity_state: null,
  entity_country: 157,
  entity_specializations: [4, 9],
  entity_name: 'Pan & Café',
  entity_description: 'Bakery',
  entity_street: '',
  entity_street2: '',
  entity_city: 'Puebla',
  entity_zip: '',
};
/**
 * The list is sent as `4,9` and the null state as an empty value, hence the space at the end. The
 * group's case builds on that: it takes `4,9` out and appends `484` right after this space.
 */
const createdForm =
  'entity_name Pan & Café entity_description Bakery entity_street  entity_street2  entity_city Puebla entity_zip  ' +
  'entity_specializations 4,9 entity_country 157 entity_state ';
/**
 * Values travel as JSON, so the name arrives in quotes with its inner quotes escaped, and the
 * number 7 without any.
 */
const attendees = new Map<string, unknown>([
  ['1-name', 'Eva "E" Ruiz'],
  ['1-ticket_id', 7],
]);

/**
 * The first item is a function so that the request is made within the test, after its sign-in. A
 * new service method is covered by adding a row.
 */
const cases: [() => Promise<unknown>, path: string, what: string][] = [
  [() => of(BusinessDataService).getBusiness({}), '/app/generic_groups/company', ''],
  [
    () => of(OrganizationsDataService).getOrganizations(anyPage),
    '/app/generic_groups/club',
    'search [] fields {"items":["name"],"pager":[]} step 5',
  ],
  [
    () => of(GroupsDataService).getGroups({ page: 2, sorting: 'name', search: [['id', '=', 3]] }),
    '/app/generic_groups/group',
    'search [["id","=",3]] sorting name page 2',
  ],
  [() => of(MembersDataService).getMembers({ page: 1 }), '/app/members', 'page 1'],
  [() => of(ServicesDataService).getServices({ page: 1 }), '/app/services', 'page 1'],
  [() => of(EventsDataService).getListMyEvents({ page: 1 }), '/app/events', 'page 1'],
  [() => of(BusinessDataService).createBusiness(form), '/app/company/create', createdForm],
  [() => of(OrganizationsDataService).createOrganizations(form), '/app/club/create', createdForm],
  [
    () => of(GroupsDataService).createGroups({ ...form, entity_specializations: [], entity_state: 484 }),
    '/app/group/create',
    createdForm.replace('4,9', '') + '484',
  ],
  [
    () => of(MembersDataService).getMembersDatasMore('events', { member: 12, fields: { event_ids: ['name'] } }),
    '/app/member/events',
    'fields {"event_ids":["name"]} member 12',
  ],
  [
    () => of(EventsDataService).eventsRegistration(5, attendees),
    '/app/event/5/registration/confirm',
    String.raw`1-name "Eva \"E\" Ruiz" 1-ticket_id 7`,
  ],
  [
    () => of(EventsDataService).getTicketData([3]),
    '/web/dataset/call_kw',
    modelCall(
      'event.event.ticket',
      'read',
      `[[3],${JSON.stringify(eventTicketList)}]`,
      `${CONTEXT.slice(0, -1)},"asAdmin":true}`,
    ),
  ],
  [
    () => of(EventsDataService).getListGenericGroupsAdmin(),
    '/web/dataset/call_kw',
    modelCall(
      'res.users',
      'read_jsonify',
      '[[7],[{"member_of_ids":["generic_group_id",{"role_id":["group_ids","is_admin"]}]}]]',
    ),
  ],
  [
    () => of(ServicesDataService).getListGenericGroupsAdmin(9),
    '/web/dataset/call_kw',
    modelCall('res.users', 'read_jsonify', '[[9],[{"member_of_ids":["generic_group_id",{"role_id":["is_admin"]}]}]]'),
  ],
  [
    () => of(ServicesDataService).getDefaultEditProduct(42),
    '/web/dataset/call_kw',
    modelCall(
      'product.template',
      'default_get',
      `[${JSON.stringify(productDefaultGetModel)}]`,
      '{"lang":"es_ES","tz":false,"uid":7,"form_view_ref":"generic_group.product_form_view","default_generic_group_id":42}',
    ),
  ],
  [() => of(VantorDataService).setFollow(8), '/website_wall/wall/toggle_follow', '{"id":8}'],
  [() => of(VantorDataService).setFans(8, 'product.template'), '/website_wall/wall/toggle_follow', '{"id":8}'],
  [
    () => of(VantorDataService).getCommunitys({ step: 15, name: 'a', page: 1, sorting: '', follow: true }),
    '/website/app/search/follow',
    '{"step":15,"name":"a","page":1,"sorting":"","follow":true}',
  ],
  [
    () => of(WallDataService).setVotes(4, 'like', 'event.event'),
    '/votes/set_vote/',
    '{"object_id":4,"object_model":"event.event","type":"like"}',
  ],
  [
    () => of(WallDataService).sentComment(4, 'Hi'),
    '/website_mail/post/json',
    '{"csrf_token":"","res_id":4,"res_model":"wall.news","message":"Hi"}',
  ],
  [
    () => of(WallDataService).sentSubComment(6, 4, 'Hi'),
    '/website_mail/post/json',
    '{"parent_id":6,"res_id":4,"res_model":"wall.news","message":"Hi"}',
  ],
  [
    () => of(WallDataService).sentImage('aGk=', 'mobileapp0'),
    '/website_wall/wall/app/attachment/add',
    '{"upload":"aGk=","filename":"mobileapp0"}',
  ],
  [
    () => of(WallDataService).getImagendata([5]),
    '/web/dataset/call_kw',
    modelCall('ir.attachment', 'read', '[[5],["name","mimetype","checksum","url","type"]]'),
  ],
  [() => of(WallDataService).publish('Hi', []), '/website_wall/wall/post', '{"content":"Hi","attachments":[]}'],
  [() => of(WallDataService).setPrivate(4), '/website/publish', '{"id":4,"object":"wall.news"}'],
  [() => of(WallDataService).setDelete(4), '/website_wall/wall/remove', '{"id":4}'],
  [() => of(WallDataService).setHide(4), '/website_wall/wall/hide', '{"id":4}'],
  [() => of(WallDataService).setToggleFollow(4), '/website_wall/wall/news/toggle_follow', '{"id":4}'],
  [
    () => of(WallDataService).setComments(4, [], ''),
    '/website_wall/wall/denounce',
    '{"news_id":4,"comment":"","reason_ids":[]}',
  ],
  [
    () => of(WallDataService).shares(4, 'res.partner'),
    '/website_wall/share/wall',
    '{"comment":"","res_id":4,"res_model":"res.partner"}',
  ],
  [() => of(CartDataService).getCartInfo(), '/app/cart_info', '{}'],
  [
    () => of(CartDataService).setCartUpdate({ product_id: 3, line_id: 4, set_qty: 0 }),
    '/shop/cart/update_json',
    '{"product_id":3,"line_id":4,"set_qty":0}',
  ],
  [() => of(CartDataService).setCartClear(), '/app/clear_cart', '{}'],
  [
    () => of(OnepageDataService).setOnepagePaymentPay(6, { tx_type: 'form' }),
    '/shop/payment/transaction/6',
    '{"tx_type":"form"}',
  ],
  [
    () => of(OnepageDataService).setOnepageObservation({ note: 'Ring', order_id: 9 }),
    '/app/shop/order/observation',
    '{"note":"Ring","order_id":9}',
  ],
  [() => of(OnepageDataService).setOnepagePaymentConfirmation(), '/app/shop/confirmation', ''],
];

describe('on the wire', () => {
  // The test's name is the path and text, cut to 90 characters. `as const` keeps each row a tuple,
  // so that `ask`, `path` and `what` have their own types below.
  it.each(cases.map(([ask, path, what]) => [`${path} ${what}`.slice(0, 90), ask, path, what] as const))(
    '%s',
    async (_name, ask, path, what) => {
      expect(await sent(ask)).toEqual([path, what]);
    },
  );

  it('the checkout names its fields', async () => {
    // The fields stand in the query of the address, so the path alone is checked, decoded to be
    // readable.
    const [path] = await sent(() => of(OnepageDataService).getOnepagePayment());
    expect(decodeURIComponent(path)).toBe(
      '/app/shop/payment?fields={"website_sale_order":["amount_untaxed","amount_tax","amount_total","amount_service_commission",{"website_order_line":[]}],"contact":["display_name","contact_address"],"acquirers":["name","button","provider","pre_msg"],"tokens":["name","button"]}',
    );
  });

  it('a profile names the fields of its related records in full', () => {
    // The models mix plain field names with objects for related records. The objects are merged
    // into one here, so each relation can be looked up by its name.
    const nested = Object.assign({}, ...businessModel.filter((field) => typeof field === 'object'));
    // Other relations may exist beside these three, but each list named here must match entry for
    // entry.
    expect(nested).toMatchObject({
      member_ids: [{ user_id: membersListModel }, 'role_id'],
      event_ids: eventListModel,
      product_ids: servicesListModel,
    });
    // Counts top-level entries only: an object with nested fields is one. Adding or removing a
    // field means changing its number here.
    expect([businessModel, membersListModel, eventListModel, productDefaultGetModel].map((set) => set.length)).toEqual([
      39, 17, 30, 61,
    ]);
  });
});

it('pictures have a size, and an address without a record', () => {
  const events = of(EventsDataService);
  // A height of 0 has to stay in the address as `140x0`; only a size left out becomes 48x48.
  expect([
    of(BusinessDataService).getBusinessImg(3, 250, 250),
    of(OrganizationsDataService).getOrganizationsImg(4),
    events.getEventImg(12, 140, 0),
    events.getEventImg(12),
  ]).toEqual(
    [
      'generic.group/3/image/250x250',
      'res.partner/4/image/48x48',
      'event.event/12/image_banner/140x0',
      'event.event/12/image_banner/48x48',
    ].map((end) => `${location.origin}/web/image/${end}`),
  );
  // Without a record the picture is a file of the app, so the address lacks the server's origin.
  // Members and organizations have different ones.
  expect(of(MembersDataService).getMembersImg(false, 48, 48)).toBe('assets/imgs/user-avatar.svg');
  expect(of(OrganizationsDataService).getOrganizationsImg(false)).toBe('assets/imgs/placeholder.svg');
});
