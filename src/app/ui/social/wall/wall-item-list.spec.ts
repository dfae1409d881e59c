/*
 * Tests the wall panel through its rendered DOM, with the server and the user service replaced by
 * mocks that live at module level. Before each test these mocks and the user state go back to
 * their defaults; a test that needs another server answer sets it before it creates the component.
 * Checks poll the page until count, label and box text agree together, since answers arrive
 * asynchronously.
 */
import { TestBed } from '@angular/core/testing';
import { Users } from '@core/database/users';
import { OdooProvider } from '@core/server/odoo.provider';
import { UsersService } from '@core/session/users.service';
import { BehaviorSubject } from 'rxjs';
import { beforeEach, expect, it, vi } from 'vitest';
import { eventually } from '../../../../testing/waiting';
import { WallItemListComponent } from './wall-item-list.component';

const sendRequest = vi.fn();
const userState = new BehaviorSubject(false);
const getUser = vi.fn();

const posts = (count: number) => ({
  pager: { page_count: 1 },
  news: Array.from({ length: count }, (_, id) => ({ id: id + 1, title: '', content: '', date: false, author_id: 40 })),
});

/** The panel; `shows` waits for a number of posts, the toggle's label and the text of a box. */
function setUp(accordeon = true) {
  const fixture = TestBed.createComponent(WallItemListComponent);
  fixture.componentRef.setInput('accordeon', accordeon);
  const page = fixture.nativeElement as HTMLElement;
  // Only a direct child counts, so a button inside a post is never taken for the toggle.
  const toggle = () => page.querySelector<HTMLElement>(':scope > button');
  const read = () => [
    page.querySelectorAll('wall-post').length,
    toggle()?.textContent.trim(),
    page.querySelector(':is(app-info-box, app-read-failure) p')?.textContent.trim(),
  ];
  return {
    // A label or box left out is expected as undefined, so `shows(5)` also demands that neither is
    // there.
    shows: (posts: number, label?: string, box?: string) =>
      eventually(() => expect(read()).toEqual([posts, label, box])),
    toggle: () => toggle()!.click(),
  };
}

beforeEach(() => {
  vi.spyOn(console, 'error').mockReturnValue();
  userState.next(false);
  sendRequest.mockReset().mockResolvedValue(posts(7));
  // The partner id 40 differs from the user id 2 and the context's uid 7, so a filter on the wrong
  // id fails the test.
  getUser.mockReset().mockResolvedValue({ ...new Users(2, 'ana'), partner_id: 40, display_name: 'Ana' });
  TestBed.configureTestingModule({
    providers: [
      {
        provide: OdooProvider,
        useValue: { sendRequest, getContext: () => ({ uid: 7 }), session: new AbortController().signal },
      },
      { provide: UsersService, useValue: { getUser, getUserState: () => userState } },
    ],
  });
});

it('shows the user’s own posts, five of them until all are asked for', async () => {
  const { shows, toggle } = setUp();
  await shows(5, 'COMUN_SEE_MORE');
  const own = { page: 1, news: 'news', wall_id: false, extra_domain: [['author_id', '=', 40]] };
  expect(sendRequest.mock.calls).toEqual([['/app/wall', own]]);
  toggle();
  await shows(7, 'COMUN_SEE_LESS');
  toggle();
  await shows(5, 'COMUN_SEE_MORE');
});

it.each([
  ['five posts', 5, true, undefined],
  ['seven posts without the setting', 7, false, undefined],
  ['no posts', 0, true, 'COMUN_LABEL_NODATALIST'],
] as const)('%s need no toggle', async (_name, count, accordeon, box) => {
  sendRequest.mockResolvedValue(posts(count));
  await setUp(accordeon).shows(count, undefined, box);
});

it('tells when the posts can’t be read, and reads them once a sign-in goes through', async () => {
  // Only the first read fails; the next one gets the seven posts set before each test, hence five
  // and a toggle.
  sendRequest.mockRejectedValueOnce('line');
  const { shows } = setUp();
  await shows(0, undefined, 'COMUN_LOADING_DATA_ERROR');
  userState.next(true);
  await shows(5, 'COMUN_SEE_MORE');
});
