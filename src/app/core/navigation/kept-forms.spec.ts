/*
 * Checks what becomes of a half-written form when its screen is left and opened again, with the
 * real router, `NavigatorService` and `KeptForms`. The guard of the form routes plays the page: it
 * ends the previous one and calls `injectKeeping` for the stub in `form`. `open` sets that stub,
 * navigates and reports what `keeping` answers, while `earlier` receives the form that is gone on
 * from.
 */
import { createEnvironmentInjector, EnvironmentInjector, inject, runInInjectionContext } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { type NavigationBehaviorOptions, provideRouter, Router } from '@angular/router';
import { beforeEach, expect, it } from 'vitest';
import { asBack, asRoot } from './directions';
import { injectKeeping, type Keeping, type KeptForm } from './kept-forms';
import { NavigatorService } from './navigator.service';

/**
 * Gives back the same object, so that a test can recognise by identity which form came back. As a
 * plain function it also works on copies made by spreading, where `this` is the copy.
 */
function setAside(this: KeptForm): KeptForm {
  return this;
}
const untouched: KeptForm = { isChanged: () => false, setAside };
const changed: KeptForm = { isChanged: () => true, setAside };
const owed: KeptForm = { ...changed, isOwed: () => true };
/**
 * Still changed and owed, so it is kept when left, but a running save counts as not unsaved and
 * hides the offer.
 */
const saving: KeptForm = { ...owed, isSaving: () => true };
const saved: KeptForm = { ...changed, isSaved: () => true };

/** Leads there as the app's own way back does. */
const goBack = () => {
  const navigator = TestBed.inject(NavigatorService);
  // The state carries the name of the visit. Without it `returnedTo` finds nothing, and the form
  // would begin anew instead of going on. There must be an earlier visit, or `before` is
  // undefined.
  const { state } = navigator.before!;
  return TestBed.inject(Router).navigateByUrl(navigator.getDefaultHref(), { ...asBack, state });
};

let form: KeptForm;
let keeping: Keeping;
/** What the form that is shown goes on from. */
let earlier: KeptForm | undefined;

/** Leads to another form, and tells whether it goes on from one that was left, or offers one. */
async function open(
  other: KeptForm,
  opening: () => Promise<unknown> = () => TestBed.inject(Router).navigateByUrl('/form'),
): Promise<'goes on' | 'offers' | 'begins anew'> {
  // Must be set before navigating, because the guard reads it while the route is activated.
  form = other;
  await opening();
  if (keeping.open()) return 'goes on';
  return keeping.isOffering() ? 'offers' : 'begins anew';
}

beforeEach(() => {
  let page: EnvironmentInjector | undefined;
  const openForm = () => {
    // Held apart from `form`, which the next `open` replaces while this page is still alive.
    const own = form;
    earlier = undefined;
    // Takes the old form out of `KeptForms`. This happens only at the next opening, after `leave`
    // has run, so a left page lives on behind the other screens.
    page?.destroy();
    page = createEnvironmentInjector([], inject(EnvironmentInjector));
    // The page's own injector supplies the `DestroyRef`, which ties the form's registration to the
    // life of this page.
    keeping = runInInjectionContext(page, () =>
      injectKeeping(
        () => own,
        (left) => (earlier = left),
      ),
    );
    return true;
  };
  TestBed.configureTestingModule({
    providers: [
      provideRouter([
        { path: 'form', canActivate: [openForm], children: [] },
        { path: 'form/:id', canActivate: [openForm], children: [] },
        { path: '**', children: [] },
      ]),
    ],
  });
});

// Only the form's own way back drops what was typed, unless a save is owed. A saved form is found
// again on the way back, but is not offered at a new opening.
it.each<[string, KeptForm, NavigationBehaviorOptions, 'the way back' | 'a new opening', string]>([
  ['a tab', changed, asRoot, 'the way back', 'goes on'],
  ['a tab', changed, asRoot, 'a new opening', 'offers'],
  ['a notice, untouched', untouched, {}, 'the way back', 'begins anew'],
  ['its own way back', changed, asBack, 'a new opening', 'begins anew'],
  ['a page that took its place', changed, { replaceUrl: true }, 'a new opening', 'offers'],
  ['its own way back before its save has failed', owed, asBack, 'a new opening', 'offers'],
  ['its own way back during its save', saving, asBack, 'a new opening', 'begins anew'],
  ['a step on after its save', saved, {}, 'the way back', 'goes on'],
  ['a step on after its save', saved, {}, 'a new opening', 'begins anew'],
])('a form left by %s: %o %o, then %s', async (_, left, leaving, opening, outcome) => {
  await open(left);
  await TestBed.inject(Router).navigateByUrl('/other', leaving);
  // Passing undefined selects the default opening, a plain navigation to `/form` without the name
  // of a visit.
  expect(await open(untouched, opening === 'the way back' ? goBack : undefined)).toBe(outcome);
});

it('a new record whose values were saved as offered, behind another screen, is found saved', async () => {
  let isSaved = false;
  // Unchanged but owed when it is left, so it is kept for that reason alone. Once saved it counts
  // as changed, which `left` requires.
  await open({ isChanged: () => isSaved, isOwed: () => !isSaved, isSaved: () => isSaved, setAside });
  await TestBed.inject(Router).navigateByUrl('/other', asRoot);
  isSaved = true;
  expect(await open(untouched, goBack)).toBe('goes on');
});

// `/form/7;project=1` has a number before its semicolon, so its scope is taken off and it shares a
// key with `/form/7`. `/form;project=1` has none and stays apart from `/form`.
it.each([
  ['/form/7;project=1', '/form/7', 'offers'],
  ['/form/7;project=1', '/form/8;project=1', 'begins anew'],
  ['/form;project=1', '/form', 'begins anew'],
])('a form left at %o, then %o opened anew', async (left, opened, outcome) => {
  const router = TestBed.inject(Router);
  await open(changed, () => router.navigateByUrl(left));
  await router.navigateByUrl('/list', asRoot);
  expect(await open(untouched, () => router.navigateByUrl(opened))).toBe(outcome);
});

it('no form outlives the stay', async () => {
  await open(changed);
  await TestBed.inject(Router).navigateByUrl('/login', asRoot);
  // The left forms hang on the visits, so they go with them.
  TestBed.inject(NavigatorService).clearHistory();
  expect(await open(untouched)).toBe('begins anew');
});

it('two new records are written side by side, and each is found where it was left', async () => {
  const router = TestBed.inject(Router);
  // A copy with the same answers, so that `toBe` can tell the two records apart.
  const second: KeptForm = { ...changed };
  await open(changed);
  await router.navigateByUrl('/list', asRoot);
  await open(second);
  await router.navigateByUrl('/chat');
  await open(untouched, goBack);
  expect(earlier).toBe(second);
  // Steps back to `/list`, which lies between the two forms on the way.
  await goBack();
  await open(untouched, goBack);
  expect(earlier).toBe(changed);
});

it('what is offered outlasts a form that is dropped unanswered, and goes alone when it is dropped itself', async () => {
  const router = TestBed.inject(Router);
  const first: KeptForm = { ...changed };
  for (const left of [first, { ...changed }]) {
    await open(left);
    await router.navigateByUrl('/list', asRoot);
  }
  // A third form, dropped by its own way back. The second is then offered first, as the latest;
  // `drop` removes it and the first follows.
  await open({ ...changed });
  await router.navigateByUrl('/list', asBack);
  expect(await open(untouched)).toBe('offers');
  keeping.drop();
  keeping.goOn();
  expect([earlier, keeping.isOffering()]).toEqual([first, false]);
});

it('each of several that were left comes in its turn, and stands nowhere else by then', async () => {
  const form = (text = ''): KeptForm & { text: string } => ({
    text,
    isChanged: function () {
      return !!this.text;
    },
    // Moves the text into a new form and empties this one, so that it never stands in both.
    setAside: function () {
      const aside = form(this.text);
      this.text = '';
      return aside;
    },
  });
  const texts = ['one', 'two', 'three'];
  const forms = texts.map(() => form());
  for (const [index, left] of forms.entries()) {
    await open(left);
    left.text = texts[index]!;
    await TestBed.inject(Router).navigateByUrl('/list', asRoot);
  }
  const shown = form();
  await open(shown);
  // The order met is three, one, two. The latest is offered first; after that `look(-1)` takes the
  // oldest, while the text set aside from `shown` counts as the latest.
  const met = texts.map(() => {
    keeping.goOn();
    return (shown.text = (earlier as typeof shown).text);
  });
  expect(met.sort()).toEqual(texts.sort());
  // The left forms were emptied too, so a page that still lives could not save the same text
  // again.
  expect(forms.filter((left) => left.isChanged())).toEqual([]);
});

it('what was typed before its user goes on with something else is offered in its turn', async () => {
  const typed: KeptForm = { ...changed };
  await open(changed);
  await TestBed.inject(Router).navigateByUrl('/list', asRoot);
  let held = false;
  // Setting aside resets `held` and hands out `typed`, which stands for the text entered before
  // going on.
  await open({ isChanged: () => held, setAside: () => ((held = false), typed) });
  held = true;
  keeping.goOn();
  expect([earlier, keeping.isOffering()]).toEqual([changed, true]);
  keeping.goOn();
  expect(earlier).toBe(typed);
});
