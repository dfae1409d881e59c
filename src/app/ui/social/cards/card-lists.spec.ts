/*
 * Runs the card lists with mocked navigation, votes, follows and chats, and checks which id each
 * control sends. `show` creates a list, sets its inputs and steps through animation frames until
 * everything is drawn; the returned `set` and `tap` draw again after each change. The mocks are
 * shared by all tests and reset before each one, so expectations can compare the complete list of
 * calls.
 */
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { UsersService } from '@core/session/users.service';
import { VantorDataService } from '@data/directory/vantor-data.service';
import { DirectChatService } from '@data/messaging/direct-chat.service';
import { WallDataService } from '@data/wall/wall-data.service';
import { EMPTY, of } from 'rxjs';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { eventually } from '../../../../testing/waiting';
import { EventItemListComponent } from '../events/event-item-list.component';
import { BusinessItemListComponent } from './business-item-list.component';
import { CommunityItemListComponent } from './community-item-list.component';
import type { CardList } from './frame/card-list';
import { GroupsItemListComponent } from './groups-item-list.component';
import { MembersItemListComponent } from './members-item-list.component';
import { OrganizationsItemListComponent } from './organizations-item-list.component';
import { ProfessionalsItemListComponent } from './professionals-item-list.component';
import { ServicesItemListComponent } from './services-item-list.component';

const navigateByUrl = vi.fn();
const setVotes = vi.fn();
const setFollow = vi.fn();
const launchDirectChat = vi.fn();

afterEach(() => vi.useRealTimers());
beforeEach(() => {
  // Only animation frames are faked, because the lists grow by them; `setTimeout` stays real for
  // the tests that wait.
  vi.useFakeTimers({ toFake: ['requestAnimationFrame', 'cancelAnimationFrame'] });
  // `mockReset` also drops the return value, so the resolved promise has to be set again each
  // time.
  [navigateByUrl, setVotes, setFollow, launchDirectChat].forEach((call) => call.mockReset().mockResolvedValue({}));
  // The user is partner 40, the same id as in `partner_id` below; the event test depends on the
  // match.
  const users = { getUserState: () => of(true), loadLocalUserInfo: async () => ({ partner_id: 40 }) };
  TestBed.configureTestingModule({
    providers: [
      { provide: Router, useValue: { navigateByUrl, url: '/here', events: EMPTY } },
      { provide: WallDataService, useValue: { setVotes, getAutorUrl48x48: () => '' } },
      { provide: VantorDataService, useValue: { setFollow } },
      { provide: DirectChatService, useValue: { launchDirectChat } },
      { provide: UsersService, useValue: users },
    ],
  });
});

function show(list: Type<Pick<CardList<{ id: number }>, 'drawn'>>, inputs: object) {
  const fixture = TestBed.createComponent(list);
  const all = (selector: string) => [...(fixture.nativeElement as HTMLElement).querySelectorAll<HTMLElement>(selector)];
  // Repeats until the list is whole, one frame per round. A list that never became whole would
  // recurse without end.
  const draw = () => {
    fixture.detectChanges();
    if (fixture.componentInstance.drawn.isWhole()) return;
    vi.advanceTimersToNextFrame();
    draw();
  };
  const set = (values: object) => {
    Object.entries(values).forEach(([name, value]) => fixture.componentRef.setInput(name, value));
    draw();
  };
  // A control that the card lacks is passed over silently, so one series of taps serves every kind
  // of card.
  const tap = (selector: string, place = 0) => {
    all(selector)[place]?.click();
    draw();
  };
  set(inputs);
  return { all, set, tap };
}

/**
 * Reduces each navigation to its address and the ids for paging. It destructures the second
 * argument, so a navigation without one would throw.
 */
const opened = () => navigateByUrl.mock.calls.map(([address, { state }]) => [address, state.itemsPages]);
const records = (count: number) => Array.from({ length: count }, (_, i) => ({ id: i + 1 }));

it('shows five of the first list, hands on the ids of what it shows, and stays open for the next list', () => {
  const { all, set, tap } = show(BusinessItemListComponent, { accordeon: true, itemsList: records(6) });
  // Place 2 is record 3, opened while five of six cards show. After the tap on the button the
  // sixth card exists, and the ids handed on grow to six.
  tap('.card-body', 2);
  tap('card-frame > button');
  tap('.card-body', 5);
  expect(opened()).toEqual([
    ['/app/business/business-view/3', [1, 2, 3, 4, 5]],
    ['/app/business/business-view/6', [1, 2, 3, 4, 5, 6]],
  ]);
  // The list was opened above and `seeMore` stays false, so all eight cards show without another
  // tap.
  set({ itemsList: records(8) });
  expect(all('group-card')).toHaveLength(8);
  // Five records don't exceed the limit of five, so there is nothing to toggle and the button
  // goes.
  set({ itemsList: records(5) });
  expect(all('card-frame > button')).toEqual([]);
  // False counts as an empty list, but the empty box waits until `hasLoadList` says that the
  // records were read.
  set({ itemsList: false });
  expect(all('app-info-box')).toEqual([]);
  set({ hasLoadList: true });
  expect(all('app-info-box')).toHaveLength(1);
});

const partner_id = [40, 'Ana'];
/**
 * The ids differ on purpose: 12 is the record, 40 its partner, 5 its group and 50 the group's
 * partner. An action that picks the wrong one fails its case.
 */
const record = () => ({ id: 12, display_name: 'Pan', partner_id, generic_group_id: [{ id: 5, partner_id: [50, ''] }] });
const toGroup = { gravonGenericGroup: 12, gravonOwner: partner_id };

it.each([
  // list, its record, profile, vote, follow, contact, chat
  [BusinessItemListComponent, record(), 'business/business', [12, 'generic.group'], 40, toGroup, 40],
  [GroupsItemListComponent, record(), 'groups/group', [12, 'generic.group'], 40, toGroup, 40],
  [
    GroupsItemListComponent,
    { id: 12, partner_id: false },
    'groups/group',
    [12, 'generic.group'],
    0,
    { ...toGroup, gravonOwner: false },
    0,
  ],
  [OrganizationsItemListComponent, record(), 'organizations/organization', [12, 'generic.group'], 40, null, 0],
  [
    MembersItemListComponent,
    { id: 7, user_id: [record()] },
    'professionals/professional',
    [40, 'res.partner'],
    40,
    null,
    0,
  ],
  [
    ProfessionalsItemListComponent,
    record(),
    'professionals/professional',
    [40, 'res.partner'],
    40,
    { gravonmembers: 40, gravonOwner: partner_id },
    40,
  ],
  [
    ServicesItemListComponent,
    record(),
    'services/service',
    [12, 'product.template'],
    0,
    { gravonservice: 12, gravonOwner: [12, 'Pan'] },
    50,
  ],
  [CommunityItemListComponent, record(), 'community/community', null, 12, null, 0],
  [EventItemListComponent, record(), 'my-events/my-event', [12, 'event.event'], 0, null, 0],
])('case %#: each action of a card reaches its own record', (list, data, profile, vote, followed, contact, chat) => {
  const { tap } = show(list, { itemsList: [data] });
  // The order matters for the last expectation: contact is tapped before the card body, so its
  // navigation comes first.
  ['.like', '.follow', '.views', '.contacto', '.chat', '.card-body'].forEach((control) => tap(control));
  // Null or 0 in the table means that the control must cause no call at all.
  expect(setVotes.mock.calls).toEqual(vote ? [[vote[0], 'like', vote[1]]] : []);
  expect(setFollow.mock.calls).toEqual(followed ? [[followed]] : []);
  expect(launchDirectChat.mock.calls).toEqual(chat ? [[chat, '/here']] : []);
  expect(navigateByUrl.mock.calls).toEqual([
    ...(contact
      ? [[expect.stringMatching(/^\/app\/contact-information;\w+=12$/), { state: { data, ...contact } }]]
      : []),
    [`/app/${profile}-view/12`, { state: { itemsPages: [12] } }],
  ]);
});

it('shows a membership without a user by its role alone', () => {
  const itemsList = [
    { id: 7, user_id: [], role_id: [1, 'Socio'] },
    { id: 8, user_id: [{ id: 12 }], role_id: false },
  ];
  const { all, tap } = show(MembersItemListComponent, { itemsList });
  // Titles and subtitles come in document order: membership 7 gives '--' and 'Socio', membership 8
  // gives '--' twice, as its user has no name and its role is false.
  expect(all('h2, .subtitle').map(({ textContent }) => textContent)).toEqual(['--', 'Socio', '--', '--']);
  expect(all('.card-body, social-actions')).toHaveLength(2);
  tap('.card-body');
  // Membership 7 has no user to open, so the pages hold 12 alone.
  expect(opened()).toEqual([['/app/professionals/professional-view/12', [12]]]);
});

it("pages a partner's profile by the kind of id that it reads", () => {
  const member = (id: number) => ({ id, member_of_ids: [{ id: 1 }] });
  // The first user decides: 40 and 43 lead to professionals 12 and 15. Partner 41 leads to the
  // community, since user 13 has no membership, although user 14 has one; 42 has no user.
  const itemsList = [
    { id: 40, user_ids: [member(12)] },
    { id: 41, user_ids: [{ id: 13, member_of_ids: [] }, member(14)] },
    { id: 42, user_ids: [] },
    { id: 43, user_ids: [member(15)] },
  ];
  const { tap } = show(CommunityItemListComponent, { itemsList });
  tap('.card-body', 0);
  tap('.card-body', 1);
  // A professional's profile pages by user ids, so 41 and 42 drop out; the community's pages by
  // partner ids and keeps all four.
  expect(opened()).toEqual([
    ['/app/professionals/professional-view/12', [12, 15]],
    ['/app/community/community-view/41', [40, 41, 42, 43]],
  ]);
});

it("marks the user's events without waiting for the server", async () => {
  // The open registration belongs to partner 40, the user, and the dates lie far ahead.
  const event = {
    id: 1,
    date_begin: '2099-01-01 10:00:00',
    date_end: '2099-01-01 12:00:00',
    seats_max: 0,
    registration_ids: [{ id: 1, partner_id, state: 'open' }],
    event_ticket_ids: [0, 1250, -1].map((price, id) => ({ id, price })),
  };
  const { all } = show(EventItemListComponent, { itemsList: [event] });
  await eventually(() => expect(all('.mark').map((mark) => mark.matches('.immark'))).toEqual([false, true]));
  expect(all('event-ribbon')[0]!.style.background).toBe('rgb(33, 150, 243)');
  const texts = (selector: string) => all(selector).map(({ textContent }) => textContent.trim());
  // Price 0 reads as free, 1250 as an amount, and -1 leaves the text empty.
  await eventually(() => expect(texts('event-tickets b')).toEqual(['EVENT_FREE_TEXT', '$1,250.00', '']));
});
