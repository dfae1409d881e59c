/*
 * Tests the data services of the social part, and the label functions beside them, against a fake
 * server, with the router and the dialogs replaced. A test sets the replies, calls a service and
 * then looks at the address opened, the records returned or the request bodies sent. The two mocks
 * are shared by the whole file, so they are reset before each test; a server is set up by each
 * test that needs one.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { LoadingService } from '@core/dialogs/loading.service';
import { UsersService } from '@core/session/users.service';
import { EMPTY } from 'rxjs';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { fakeServer, result, type Sent } from '../../testing/fake-server';
import { until } from '../../testing/waiting';
import { CommunityDataService } from './directory/community-data.service';
import { GenericGroupDataService } from './directory/generic-group-data.service';
import * as labels from './directory/labels';
import { EventsDataService } from './events/events-data.service';
import * as requestLabels from './requests/labels';
import { NetworkOrdersDataService } from './requests/network-orders-data.service';
import type { NetworkOrder } from './requests/network-orders.models';
import { SalesDataService } from './requests/sales-data.service';
import type { SaleOrder } from './requests/sales.models';
import { type CartInfo, CartDataService } from './shop/cart-data.service';
import { WallDataService } from './wall/wall-data.service';

/**
 * A reply that carries an error where the others carry a result; the calls that get it are
 * expected to reject or to show an error.
 */
const FAILURE = { error: { code: 200, message: 'No', data: {} } };
const opened = vi.fn();
/**
 * `during` hands back the work itself, so its result and its failure reach the service unchanged.
 */
const dialogs = { during: <T>(work: Promise<T>) => work, showError: vi.fn() };

beforeEach(() => {
  localStorage.clear();
  // Without the reset, a case that expects no navigation would still find the last call of the
  // case before it.
  opened.mockReset();
  vi.spyOn(console, 'error').mockReturnValue();
  vi.spyOn(console, 'warn').mockReturnValue();
  dialogs.showError.mockReset();
  const providers = [
    { provide: Router, useValue: { navigateByUrl: opened, url: '/', events: EMPTY, currentNavigation: () => null } },
    { provide: LoadingService, useValue: dialogs },
  ];
  TestBed.configureTestingModule({ providers });
});

describe('the links in a post', () => {
  // A path on the server gets this origin in front, while an address that begins with `//` gets
  // `https:`.
  const S = location.origin;
  it.each([
    [undefined, ''],
    ['<A HREF="/event/a-7">Go</A>', `<div name="weblink" href="${S}/event/a-7">Go</div>`],
    ['<a>x</a><abbr>y</abbr>', '<div name="weblink">x</div><abbr>y</abbr>'],
    [
      '<img src="/web/image/3"><img src="//cdn.example/a.png">',
      `<img src="${S}/web/image/3"><img src="https://cdn.example/a.png">`,
    ],
    [
      '<div class="media_iframe_video"><iframe src="//video.example/1"></iframe></div><img src="/p">',
      '<div class="media_iframe_video"><iframe src="https://video.example/1"></iframe></div><img src="/p">',
    ],
    ['<p>Say "//" or "/"</p>', '<p>Say "//" or "/"</p>'],
  ])('%j', (html, expected) => {
    // The order matters: addresses are completed first, then the links become `div` elements.
    // `<abbr>` must survive although it begins like `<a`, slashes in plain text stay, and a
    // picture beside a video block keeps its `/p`.
    const wall = TestBed.inject(WallDataService);
    expect(wall.remplaseLinkByFuncion(wall.remplaseServerLink(html))).toBe(expected);
  });
});

// -1 means that there is no list of lines, 0 that the list is empty. A line without a quantity
// adds nothing: 2 + 0 + 3.5 = 5.5.
it.each([
  [null, -1],
  [{}, -1],
  [{ website_sale_order: [] }, -1],
  [{ website_sale_order: [{ website_order_line: false }] }, -1],
  [{ website_sale_order: [{ website_order_line: [] }] }, 0],
  [{ website_sale_order: [{ website_order_line: [{ product_uom_qty: 2 }, {}, { product_uom_qty: 3.5 }] }] }, 5.5],
])('the cart %j counts %d items', (cart, count) => {
  expect(TestBed.inject(CartDataService).processCartInfo(cart as CartInfo)).toBe(count);
});

describe('a partner’s link', () => {
  const member = { id: 5, member_of_ids: [{ id: 1 }] };
  // The first user decides: as a member he is opened by his own id, 5. Otherwise the partner is
  // opened by 21, even if a second user is a member.
  it.each([
    [[{ id: 21, user_ids: [member] }], '/app/professionals/professional-view/5'],
    [[{ id: 21, user_ids: [{ id: 4, member_of_ids: [] }, member] }], '/app/community/community-view/21'],
    [[{ id: 21, user_ids: false }], '/app/community/community-view/21'],
    [[], undefined],
  ])('%j opens %s', async (items, address) => {
    const requests = fakeServer(() => result({ items }));
    await TestBed.inject(CommunityDataService).onSelect_Partner(21);
    expect(opened.mock.lastCall?.[0]).toBe(address);
    // The search is JSON inside a JSON string, so its quotes arrive escaped; `String.raw` keeps
    // the backslashes.
    expect(requests[0]!.body).toContain(
      String.raw`"params":{"search":"[[\"id\",\"=\",21]]","fields":{"items":["id",{"user_ids":[{"member_of_ids":["id"]}]}]}}`,
    );
  });
});

describe('a group of any type', () => {
  const own = '/app/genericgroups/genericgroup-view/3';
  // A group that awaits its revision opens on the general page, whatever its type, and takes the
  // way back along. A type without a page, like `district`, opens nothing and shows no error.
  it.each([
    [[{ group_type: 'company', pending_revision: false }], ['/app/business/business-view/3']],
    [[{ group_type: 'club', pending_revision: false }], ['/app/organizations/organization-view/3']],
    [[{ group_type: 'club', pending_revision: true }], [own, { state: { backURL: '/app/back' } }]],
    [[{ group_type: 'district', pending_revision: false }], undefined],
    [[], undefined],
  ])('%j opens %j', async (groups, navigation) => {
    fakeServer(() => result(groups));
    await TestBed.inject(GenericGroupDataService).onDinamicGenericGroup(3, '/app/back');
    expect(opened.mock.lastCall).toEqual(navigation);
    expect(dialogs.showError).not.toHaveBeenCalled();
  });

  it('is the one tapped last, and a refusal is told', async () => {
    const answers: (() => void)[] = [];
    fakeServer(({ body }) => {
      // The body tells the groups apart: the request for 3 gets a company, the one for 4 a plain
      // group.
      const group_type = body.includes('[[3]') ? 'company' : 'group';
      return new Promise((answer) => answers.push(() => answer(result([{ group_type }]))));
    });
    const groups = TestBed.inject(GenericGroupDataService);
    const taps = [groups.onDinamicGenericGroup(3), groups.onDinamicGenericGroup(4)];
    // Both requests must be out before one is answered. Reversed, the reply for 4 comes first and
    // the late one for 3 must not navigate any more.
    await until(() => answers.length === 2);
    answers.reverse().forEach((answer) => answer());
    await Promise.all(taps);
    expect(opened.mock.calls).toEqual([['/app/groups/group-view/4']]);

    fakeServer(() => FAILURE);
    await groups.onDinamicGenericGroup(3);
    expect(dialogs.showError).toHaveBeenCalledOnce();
  });

  it('gets its specializations, or fails', async () => {
    const groups = TestBed.inject(GenericGroupDataService);
    const group = { specialization_ids: [4] };
    const requests = fakeServer(() => result([{ id: 4, display_name: 'Bread' }]));
    // The group passed in is itself changed and returned: its id 4 gives way to the record.
    expect(await groups.getGenericGroupIds(group)).toBe(group);
    expect(group.specialization_ids).toEqual([{ id: 4, display_name: 'Bread' }]);
    expect(requests[0]!.body).toContain(
      '"args":[[4],["display_name"]],"kwargs":{"context":{"lang":"en_US","asAdmin":true}}',
    );
    fakeServer(() => FAILURE);
    await expect(groups.getGenericGroupIds(group)).rejects.toBeTruthy();
  });
});

describe('what belongs to an order', () => {
  // Made anew for each call, since reading an order replaces its `ids`; `old` is there to show
  // that nothing of them is kept.
  const order = () =>
    ({ id: 9, name: 'S9', order_line: [1, 2], payment_acquirer_id: false, ids: { old: 1 } }) as unknown as SaleOrder;
  const lines = [
    { id: 1, tax_id: [5] },
    { id: 2, tax_id: [6] },
  ];
  const answer = ({ body }: Sent) => {
    // Names are given only if both taxes are asked for in one request. The reply lacks tax 6,
    // which therefore ends up with an empty name.
    if (body.includes('"name_get"')) return body.includes('[[5,6]]') ? result([[5, 'IVA']]) : FAILURE;
    // A copy, so that `lines` keeps its plain tax ids whatever is done with the reply.
    if (body.includes('"sale.order.line"')) return result(structuredClone(lines));
    return body.includes('search_read') || body.includes('"payment.transaction"')
      ? result({ length: 1, records: [{ id: 3, state: 'done' }] })
      : result([]);
  };

  it('is read along with it; the names of taxes may come later', async () => {
    const requests = fakeServer(answer);
    const read = order();
    expect(await TestBed.inject(SalesDataService).getSalesIds(read)).toBe(read);
    expect(read.ids).toMatchObject({ transaction: { state: 'done' }, acquirer: undefined });
    expect(read.ids).not.toHaveProperty('old');
    // The order is returned before the names of its taxes are in place, so the test waits for the
    // fourth request and for the first id to become a pair.
    await until(() => requests.length === 4 && Array.isArray(read.ids!.orderLines![0]!.tax_id[0]));
    expect(read.ids!.orderLines!.map(({ tax_id }) => tax_id)).toEqual([[[5, 'IVA']], [[6, '']]]);
    expect(requests.every(({ body }) => body.includes('"asAdmin":true'))).toBe(true);
    expect(requests.some(({ body }) => body.includes('"args":[null,["pending_msg"'))).toBe(true);
  });

  it('fails as a whole', async () => {
    // One refused request among several is enough to reject the whole read.
    fakeServer((sent) => (sent.body.includes('"payment.acquirer"') ? FAILURE : answer(sent)));
    await expect(TestBed.inject(SalesDataService).getSalesIds(order())).rejects.toBeTruthy();
    const request = { id: 1, specialization_ids: [], offer_ids: [] } as unknown as NetworkOrder;
    const requests = TestBed.inject(NetworkOrdersDataService);
    expect(await requests.getNetworkOrderIds(request)).toBe(request);
    expect(request.ids).toEqual({ specializations: [], offers: [] });
    expect(await requests.getNetworkOrderIds(null)).toBeNull();
  });
});

describe('events', () => {
  it('count as next until they are over', () => {
    // Only `Date` is faked, so real timers go on. At 10:00 UTC event 1 has been over for an hour,
    // event 2 is running, and event 3 begins a second later and has no end.
    vi.useFakeTimers({ now: Date.UTC(2030, 0, 1, 10), toFake: ['Date'] });
    const events = [
      { id: 1, date_begin: '2030-01-01 08:00:00', date_end: '2030-01-01 09:00:00' },
      { id: 2, date_begin: '2030-01-01 09:00:00', date_end: '2030-01-02 09:00:00' },
      { id: 3, date_begin: '2030-01-01 10:00:01', date_end: false as const },
    ];
    const next = TestBed.inject(EventsDataService).eventFilterNexts(events);
    vi.useRealTimers();
    expect(next.map(({ id }) => id)).toEqual([2, 3]);
  });

  it('are managed by the group of event managers', async () => {
    const users = TestBed.inject(UsersService);
    const events = TestBed.inject(EventsDataService);
    const held = vi
      .spyOn(users, 'getUser')
      .mockResolvedValue({ grups: { 'event.group_event_manager': true } } as never);
    await expect(events.canEditEvent()).resolves.toBe(true);
    held.mockResolvedValue({ grups: {} } as never);
    // A refusal is a rejection with `false`, not a result of `false`: callers have to catch it. A
    // user who can't be read counts the same.
    await expect(events.canEditEvent()).rejects.toBe(false);
    held.mockRejectedValue(null);
    await expect(events.canEditEvent()).rejects.toBe(false);
  });
});

describe('labels', () => {
  // `String` stands in for the translation and returns the key itself. `constructor` is a name
  // that plain objects inherit, so a bare lookup would find something where no label exists.
  it.each([
    [requestLabels.networkOrderState, 'won', 'ORDERSNETWORK_STATE_WON'],
    [requestLabels.networkOrderState, 'Won', ''],
    [requestLabels.salesStatus, 'constructor', ''],
    [labels.lang, 'zh_CN', 'zh_CN'],
    [labels.sessionsDay, 'friday', 'ORGANIZATIONS_SESSIONS_DAY_FRIDAY'],
    [labels.dornaviGroupType, false, ''],
  ])('%#: %s is %s', (label, code, text) => expect(label(code, String)).toBe(text));

  // Minutes are rounded: 0.05 hours come out just below 3 minutes in floating point, and cutting
  // off would give 2:02. Whole days drop out, so 25 hours read 1:00.
  it.each([
    [0, '--'],
    [false as const, '--'],
    [1.5, '1:30'],
    [1 + 5 / 60, '1:05'],
    [2.05, '2:03'],
    [3, '3:00'],
    [25, '1:00'],
  ])('%s hours last %s', (hours, text) => expect(labels.duration(hours)).toBe(text));

  // JavaScript reads a date without a time as midnight UTC; shown in local time, it would be
  // February 2 west of Greenwich.
  it('a birthday is the same day everywhere', () => {
    expect(labels.dayOfBirth('1980-02-03', 'en')).toBe('Feb 3, 1980');
    expect(labels.dayOfBirth('1980-02-03', 'es')).toBe('3 feb 1980');
    expect(labels.dayOfBirth(false, 'en')).toBe('--');
  });
});
