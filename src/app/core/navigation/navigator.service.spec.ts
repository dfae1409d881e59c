/*
 * Walks through addresses with the real router and checks where `NavigatorService` leads back to,
 * and with which state. `start` gives a new service and a `walk` that takes steps in turn;
 * `onForm` begins with `/list` behind `/form`. Where a half-written form matters, `leaveForm`
 * hangs a stub on the shown visit, which `KeptForms` would do in the app.
 */
import { TestBed } from '@angular/core/testing';
import { type NavigationBehaviorOptions, provideRouter, Router } from '@angular/router';
import { expect, it } from 'vitest';
import { asBack, asRoot } from './directions';
import type { KeptForm } from './kept-forms';
import { NavigatorService } from './navigator.service';

/**
 * For `/a`, `/b`, `/c`, `/b` the way is cut at the earlier `/b` and becomes `/a`, `/b`, so back is
 * `/a`. Another query makes another address, so `/b?tab=2` leads back to `/b`.
 */
const cases: [visited: string[], back: string][] = [
  [[], '/app/wall'],
  [['/a'], '/app/wall'],
  [['/a', '/b', '/c'], '/b'],
  // Returning cuts the history, so that back never leads forward again.
  [['/a', '/b', '/c', '/b'], '/a'],
  [['/a', '/b', '/b?tab=2'], '/b'],
];

type Step = [address: string, how?: NavigationBehaviorOptions];

function start() {
  TestBed.configureTestingModule({
    providers: [
      provideRouter([
        { path: 'area', pathMatch: 'full', redirectTo: 'area/first' },
        { path: '**', children: [] },
      ]),
    ],
  });
  // Injected before the first step, because the service records visits from router events once it
  // is constructed.
  const navigator = TestBed.inject(NavigatorService);
  const router = TestBed.inject(Router);
  const walk = async (...steps: Step[]) => {
    // Each step is awaited, as a navigation that starts during another one cancels it.
    for (const [address, how] of steps) await router.navigateByUrl(address, how);
  };
  return { navigator, walk };
}

async function onForm() {
  const app = start();
  await app.walk(['/list'], ['/form']);
  return app;
}

/**
 * `NavigatorService` reads only the map's keys and never calls `setAside`, so the stub can do
 * without it.
 */
const leaveForm = (navigator: NavigatorService, form: Omit<KeptForm, 'setAside'>) =>
  (navigator.shown.forms = new Map([[form as KeptForm, '']]));

it.each(cases)('after %j back leads to %s', async (visited, back) => {
  const { navigator, walk } = start();
  await walk(...visited.map((address): Step => [address]));
  expect(navigator.getDefaultHref()).toBe(back);
});

// The form shields what lies before it: after `/list`, `/form`, `/list` the way keeps all three,
// since the search for a known `/list` begins behind the form.
it.each<[string, Step[], ways: string[]]>([
  ['a neighbour', [['/list']], ['/form', '/list', '/app/wall']],
  ['each neighbour twice', [['/list'], ['/chat'], ['/list'], ['/chat']], ['/list', '/form', '/list', '/app/wall']],
  ['the start page', [['/app/wall', asRoot]], ['/form', '/list', '/app/wall']],
  ['another form at its address', [['/list'], ['/form']], ['/list', '/form', '/list', '/app/wall']],
  ['a return past it', [['/chat'], ['/list', asBack]], ['/chat', '/form', '/list', '/app/wall']],
])('a half-written form stays on the way back after %s', async (_, steps, ways) => {
  const { navigator, walk } = await onForm();
  leaveForm(navigator, { isChanged: () => true });
  await walk(...steps);
  for (const way of ways) {
    expect(navigator.getDefaultHref()).toBe(way);
    // What was typed there ends with the form's own way back.
    navigator.shown.forms = undefined;
    // No state is passed, so the visit is found by its address, which is allowed for a return.
    await walk([way, asBack]);
  }
});

it('keeps neither a circle nor the start page from being the end once the form is saved', async () => {
  const { navigator, walk } = await onForm();
  let isSaved = false;
  leaveForm(navigator, { isChanged: () => true, isSaved: () => isSaved });
  await walk(['/list'], ['/app/wall', asRoot]);
  expect(navigator.isAtStart()).toBe(false);
  isSaved = true;
  expect(navigator.isAtStart()).toBe(true);
  await walk(['/list', asBack]);
  // The way is `/list`, `/form`, `/list` here. With the form saved, `before` finds the first
  // `/list` again and nothing ahead of it, so the start page follows.
  expect(navigator.getDefaultHref()).toBe('/app/wall');
});

it('forgets a replaced address', async () => {
  const { navigator, walk } = await onForm();
  await walk(['/view', { replaceUrl: true }]);
  expect(navigator.getDefaultHref()).toBe('/list');
});

it('knows a screen again by the address that its area led to', async () => {
  const { navigator, walk } = await onForm();
  // `/area` was recorded with the address it led to, so `/area/first` cuts the way back to it and
  // `/form` comes before.
  await walk(['/area'], ['/view'], ['/area/first']);
  expect(navigator.getDefaultHref()).toBe('/form');
});

it.each<[string, Step[], object]>([
  ['its opening', [], { client: 7 }],
  ['its opening, also after a return', [['/view'], ['/orders', asBack]], { client: 7 }],
  ['a later opening', [['/view'], ['/orders', { state: { client: 8 } }]], { client: 8 }],
])('returns to a screen with the state of %s', async (_, steps, state) => {
  const { navigator, walk } = await onForm();
  await walk(['/orders', { state: { client: 7 } }], ...steps, ['/groups', asRoot]);
  navigator.onClick_BeforePage();
  // The step back isn't awaited, so its navigation can be read while it runs. The state also holds
  // the visit's name, hence the partial match.
  expect(TestBed.inject(Router).currentNavigation()!.extras.state).toMatchObject(state);
});

// A return on the way finds the same visit and its page. A tab gives the visits on the way new
// page objects, so the same address no longer counts as the same screen.
it.each<[string, Step[], boolean]>([
  ['nothing', [], true],
  ['going back', [['/list', asBack]], false],
  ['going on', [['/chat']], false],
  ['going on and returning', [['/chat'], ['/form', asBack]], true],
  ['opening the form anew', [['/list', asBack], ['/form']], false],
  [
    'a tab and back, which makes a new page',
    [
      ['/groups', asRoot],
      ['/form', asBack],
    ],
    false,
  ],
])('tells whether a screen is still shown after %s', async (_, steps, isShown) => {
  const { navigator, walk } = await onForm();
  const isStillHere = navigator.here();
  await walk(...steps);
  expect(isStillHere()).toBe(isShown);
});

it('counts a screen as left as soon as the next one is asked for', async () => {
  const { navigator, walk } = await onForm();
  const isStillHere = navigator.here();
  const leaving = walk(['/chat']);
  // The visit changes only when the navigation ends, so this answer comes from `isShowing`.
  expect(isStillHere()).toBe(false);
  await leaving;
});
