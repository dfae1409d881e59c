/*
 * Checks votes and follows in `SocialActionsService` with mocks in place of the services that send
 * them. Requests fail unless a test says otherwise, so the counters seen afterwards are those the
 * service worked out itself. Each test injects the service anew, which keeps votes held in one
 * test out of the next although ids repeat.
 */
import { computed } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it, vi } from 'vitest';
import { type SocialVoteReply, WallDataService } from '../wall/wall-data.service';
import { type SocialKind, type SocialRecord, SocialActionsService } from './social-actions.service';
import { VantorDataService } from './vantor-data.service';

const wall = { setVotes: vi.fn<(...args: unknown[]) => Promise<SocialVoteReply>>() };
const partners = { setFollow: vi.fn<(...args: unknown[]) => Promise<unknown>>() };
let actions: SocialActionsService;

beforeEach(() => {
  // The service logs failed requests, and failing is the default here.
  vi.spyOn(console, 'error').mockReturnValue();
  // The reset also forgets earlier calls, which the tests that compare `mock.calls` as a whole
  // rely on.
  wall.setVotes.mockReset().mockRejectedValue('no line');
  partners.setFollow.mockReset().mockRejectedValue('no line');
  const providers = [
    { provide: WallDataService, useValue: wall },
    { provide: VantorDataService, useValue: partners },
  ];
  TestBed.configureTestingModule({ providers });
  actions = TestBed.inject(SocialActionsService);
});

const counts = (kind: SocialKind, record: SocialRecord) => {
  const { likes, dislikes, liked, disliked } = actions.counters(kind, record);
  return [likes, dislikes, liked, disliked];
};

it.each([
  // own vote before, tap, likes, dislikes, liked, disliked
  ['none', 'like', 4, 5, true, false],
  ['like', 'like', 2, 5, false, false],
  ['dislike', 'like', 4, 4, true, false],
  ['none', 'dislike', 3, 6, false, true],
  ['dislike', 'dislike', 3, 4, false, false],
  ['like', 'dislike', 2, 6, false, true],
] as const)('after %s a tap on %s counts at once, and stays when it fails', async (before, tap, ...after) => {
  // The counts start at 3 and 5 whatever the earlier vote was. A like after a dislike gives 3 + 1
  // = 4 likes and 5 - 1 = 4 dislikes.
  const record = { id: 1, likes: 3, dislikes: 5, iam_like: before === 'like', iam_dislike: before === 'dislike' };
  const voting = actions.vote('service', record, tap);
  // Not awaited yet: `vote` changes the counters before its first `await`, so they must be right
  // already.
  expect(counts('service', record)).toEqual(after);
  await voting;
  expect(counts('service', record)).toEqual(after);
});

it('takes the server’s counts of the last tap', async () => {
  const answers: ((reply: SocialVoteReply) => void)[] = [];
  wall.setVotes.mockImplementation(() => new Promise((answer) => answers.push(answer)));
  const record = { id: 1, likes: 3, dislikes: 5, iam_like: false, iam_dislike: false };
  const shown = TestBed.runInInjectionContext(() => computed(() => actions.counters('event', record)));
  // The second tap starts from the counters the first one left, so likes go from 3 to 4 and back
  // to 3.
  const votes = [actions.vote('event', record, 'like'), actions.vote('event', record, 'like')];
  expect(shown()).toMatchObject({ likes: 3, liked: false });
  // The later tap is answered first. The reply with 11 then belongs to an outdated tap and must
  // not replace the 10.
  answers[1]!({ likes: 10, dislikes: 1 });
  answers[0]!({ likes: 11, dislikes: 1 });
  await Promise.all(votes);
  expect(shown()).toMatchObject({ likes: 10, dislikes: 1, liked: false, disliked: false });
});

it('waits for the answer on the posts of a profile', async () => {
  const post = { id: 1, likes: 3, dislikes: 5, im_like: false, im_dislike: true };
  // This request is rejected, and the next is answered with false, which `vote` treats as a
  // failure too. Neither may change the counters.
  await actions.vote('profilePost', post, 'like');
  wall.setVotes.mockResolvedValue(false as never);
  await actions.vote('profilePost', post, 'like');
  expect(counts('profilePost', post)).toEqual([3, 5, false, true]);
  wall.setVotes.mockResolvedValue({ likes: 8, dislikes: 2 });
  await actions.vote('profilePost', post, 'like');
  // The tap alone would give 4 likes and 4 dislikes; the reply replaces both numbers, while the
  // two flags come from the tap.
  expect(counts('profilePost', post)).toEqual([8, 2, true, false]);
});

it.each<[SocialKind, vote: unknown[], follow: number | undefined]>([
  ['group', [12, 'like', 'generic.group'], 40],
  ['member', [40, 'like', 'res.partner'], 40],
  ['partner', [12, 'like', 'res.partner'], 12],
  ['service', [12, 'like', 'product.template'], undefined],
  ['event', [12, 'like', 'event.event'], undefined],
  ['post', [12, 'like', 'wall.news'], undefined],
])('names the right record of a %s', async (kind, vote, follow) => {
  // The record's id and its partner's differ, so a mix-up shows in the calls. Following is already
  // on, so a tap ends it and 7 followers become 6; kinds without a partner to follow stay at 7.
  const record: SocialRecord = { id: 12, partner_id: [40, 'Ana'], follow_me: true, follow_me_count: 7 };
  await actions.vote(kind, record, 'like');
  await actions.follow(kind, record);
  expect(wall.setVotes.mock.calls).toEqual([vote]);
  expect(partners.setFollow.mock.calls).toEqual(follow ? [[follow]] : []);
  expect(actions.counters(kind, record).followers).toBe(follow ? 6 : 7);
});

// `vote` and `follow` return before they hold anything; otherwise all members without a partner
// would share one key.
it('does nothing for a member without a partner', async () => {
  const record: SocialRecord = { id: 12, partner_id: false, likes: 3, follow_me_count: 7 };
  await actions.vote('member', record, 'like');
  await actions.follow('member', record);
  expect(actions.counters('member', record)).toMatchObject({ likes: 3, followers: 7 });
  expect([wall.setVotes.mock.calls, partners.setFollow.mock.calls]).toEqual([[], []]);
});

it('shows a vote on every card and profile, until one was read anew', async () => {
  const read = (likes: number, iam_like: boolean) => ({
    id: 5,
    likes,
    iam_like,
    partner_id: [5, 'Ana'] as [number, string],
  });
  // A member votes through partner 5 and the card is partner 5 itself, so both share one key.
  const [profile, card] = [read(3, false), read(2, false)];
  // The result is not needed: the call lets `readAt` meet the card before the vote, so that the
  // card counts as older.
  actions.counters('partner', card);
  await actions.vote('member', profile, 'like');
  // The profile's 3 + 1 = 4 likes replace the card's own 2.
  expect(counts('partner', card)).toEqual([4, 0, true, false]);
  // This record is first met after the vote was settled, so its own counters win.
  expect(counts('partner', read(9, false))).toEqual([9, 0, false, false]);
});
