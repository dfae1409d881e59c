import { TestBed } from '@angular/core/testing';
import { type NavigationBehaviorOptions, provideRouter, Router } from '@angular/router';
import { beforeEach, expect, it } from 'vitest';
import { LocalConfigProvider } from '../settings/local-config.provider';
import { asBack, asRoot } from './directions';
import { injectKeeping, type KeptForm } from './kept-forms';

const changed: KeptForm = { isChanged: () => true };
const untouched: KeptForm = { isChanged: () => false };
const owed: KeptForm = { ...changed, isOwed: () => true };
const saved: KeptForm = { ...changed, isSaved: () => true };

let form: KeptForm;
let take: (isKnown?: boolean) => KeptForm | undefined;
let isLogin: boolean;

beforeEach(() => {
  isLogin = true;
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
      { provide: LocalConfigProvider, useValue: { isLogin: () => isLogin } },
    ],
  });
});

it.each<[string, KeptForm, NavigationBehaviorOptions, string, NavigationBehaviorOptions, isKnown: boolean, boolean]>([
  ['a tab', changed, asRoot, 'the way back', asBack, false, true],
  ['a notice', changed, {}, 'a new opening of its record', {}, true, true],
  ['a notice', changed, {}, 'a new "Add"', {}, false, false],
  ['a notice, untouched', untouched, {}, 'the way back', asBack, true, false],
  ['its own way back', changed, asBack, 'a new opening of its record', {}, true, false],
  ['its own way back during its save', owed, asBack, 'a new "Add"', {}, false, true],
  ['a step on after its save', saved, {}, 'the way back', asBack, true, true],
  ['a step on after its save', saved, {}, 'a new opening of its record', {}, true, false],
])('a form left by %s: %o %o, then %s', async (_, left, leaving, __, opening, isKnown, goesOn) => {
  const router = TestBed.inject(Router);
  form = left;
  await router.navigateByUrl('/form');
  await router.navigateByUrl('/other', leaving);
  form = untouched;
  await router.navigateByUrl('/form', opening);
  expect(take(isKnown)).toBe(goesOn ? left : undefined);
});

it('no form outlives the sign-out', async () => {
  const router = TestBed.inject(Router);
  form = changed;
  await router.navigateByUrl('/form');
  await router.navigateByUrl('/chat');
  isLogin = false;
  await router.navigateByUrl('/login', asRoot);
  isLogin = true;
  form = untouched;
  await router.navigateByUrl('/form', asBack);
  expect(take(true)).toBeUndefined();
});
