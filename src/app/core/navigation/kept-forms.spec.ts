import { TestBed } from '@angular/core/testing';
import { type NavigationBehaviorOptions, provideRouter, Router } from '@angular/router';
import { beforeEach, expect, it } from 'vitest';
import { asBack, asRoot } from './directions';
import { injectKeeping, type KeptForm } from './kept-forms';
import { NavigatorService } from './navigator.service';

const changed: KeptForm = { isChanged: () => true };
const untouched: KeptForm = { isChanged: () => false };
const owed: KeptForm = { ...changed, isOwed: () => true };
const saving: KeptForm = { ...owed, isSaving: () => true };
const saved: KeptForm = { ...changed, isSaved: () => true };

/** Leads there as the app's own way back does. */
const goBack = () => {
  const navigator = TestBed.inject(NavigatorService);
  const { state } = navigator.before!;
  return TestBed.inject(Router).navigateByUrl(navigator.getDefaultHref(), { ...asBack, state });
};

let form: KeptForm;
let take: (isKnown?: boolean) => KeptForm | undefined;

beforeEach(() => {
  const openForm = () => {
    const own = form;
    take = injectKeeping(() => own);
    return true;
  };
  TestBed.configureTestingModule({
    providers: [
      provideRouter([
        { path: 'form', canActivate: [openForm], children: [] },
        { path: '**', children: [] },
      ]),
    ],
  });
});

it.each<[string, KeptForm, NavigationBehaviorOptions, string, NavigationBehaviorOptions, isKnown: boolean, boolean]>([
  ['a tab', changed, asRoot, 'the way back', asBack, false, true],
  ['a notice', changed, {}, 'a new opening of its record', {}, true, true],
  ['a notice', changed, {}, 'a new "Add"', {}, false, false],
  ['a notice, untouched', untouched, {}, 'the way back', asBack, true, false],
  ['its own way back', changed, asBack, 'a new opening of its record', {}, true, false],
  ['a page that took its place', changed, { replaceUrl: true }, 'a new "Add"', {}, false, true],
  ['its own way back before its save has failed', owed, asBack, 'a new "Add"', {}, false, true],
  ['its own way back during its save', saving, asBack, 'a new "Add"', {}, false, false],
  ['a step on after its save', saved, {}, 'the way back', asBack, true, true],
  ['a step on after its save', saved, {}, 'a new opening of its record', {}, true, false],
])('a form left by %s: %o %o, then %s', async (_, left, leaving, __, opening, isKnown, goesOn) => {
  const router = TestBed.inject(Router);
  form = left;
  await router.navigateByUrl('/form');
  await router.navigateByUrl('/other', leaving);
  form = untouched;
  await (opening === asBack ? goBack() : router.navigateByUrl('/form', opening));
  expect(take(isKnown)).toBe(goesOn ? left : undefined);
});

it('a new record whose values were saved as offered, behind another screen, is found saved', async () => {
  const router = TestBed.inject(Router);
  let isSaved = false;
  const left: KeptForm = { isChanged: () => isSaved, isOwed: () => !isSaved, isSaved: () => isSaved };
  form = left;
  await router.navigateByUrl('/form');
  await router.navigateByUrl('/other', asRoot);
  isSaved = true;
  form = untouched;
  await goBack();
  expect(take()).toBe(left);
});

it('no form outlives the stay', async () => {
  const router = TestBed.inject(Router);
  form = changed;
  await router.navigateByUrl('/form');
  await router.navigateByUrl('/login', asRoot);
  TestBed.inject(NavigatorService).clearHistory();
  form = untouched;
  await router.navigateByUrl('/form', asBack);
  expect(take(true)).toBeUndefined();
});

it('two new records are written side by side, and each is found where it was left', async () => {
  const router = TestBed.inject(Router);
  const second: KeptForm = { ...changed };
  form = changed;
  await router.navigateByUrl('/form');
  await router.navigateByUrl('/list', asRoot);
  form = second;
  await router.navigateByUrl('/form');
  expect(take()).toBeUndefined();
  await router.navigateByUrl('/chat');
  form = untouched;
  await goBack();
  expect(take()).toBe(second);
  await goBack();
  await goBack();
  expect(take()).toBe(changed);
});
