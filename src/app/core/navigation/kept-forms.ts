import { computed, DestroyRef, inject, Injectable, type Signal, signal } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { isReturn, ownPath, pathOf } from './directions';
import { NavigatorService, type Visit } from './navigator.service';
import { withoutScope } from './scope';

/** What its keeper asks of a form. */
export interface KeptForm {
  isChanged(): boolean;
  /** Its user may believe it saved: the save is under way, or has failed while another screen was shown. */
  isOwed?(): boolean;
  isSaving?(): boolean;
  isSaved?(): boolean;
  /** Begins anew, and gives another one that holds what was typed. */
  setAside(): KeptForm;
}

/** How a form is kept, and what its frame offers. */
export interface Keeping {
  /** Call it once at each opening, as soon as the form can go on from another. Tells whether it does. */
  open(): boolean;
  /** The form begins anew: what was typed in it is offered. */
  begin(): void;
  /** Something was left unsaved at another opening of the same. */
  isOffering: Signal<boolean>;
  goOn(): void;
  drop(): void;
}

const isUnsaved = (form: KeptForm) => form.isChanged() && !form.isSaved?.() && !form.isSaving?.();

/** Lists of choices, pictures, dialogs and the side menu: the phone's back key closes these first. */
const COVERS = 'ion-alert, ion-modal, ion-popover, ion-menu.show-menu';

interface Place {
  path: string;
  /** Among the forms of a path, sheets name themselves. */
  key: () => string;
  form: () => KeptForm;
}

/**
 * What was typed lives until it is saved, or dropped by its form's own way back. A form that is left in any other way
 * stays with its screen on the way back, whatever becomes of the page, and is offered where the same is opened anew.
 */
@Injectable({ providedIn: 'root' })
export class KeptForms {
  private readonly router = inject(Router);
  private readonly navigator = inject(NavigatorService);

  /** The forms of all living pages and open sheets. */
  private readonly places = new Set<Place>();

  constructor() {
    this.router.events.subscribe((event) => event instanceof NavigationStart && this.leave());
  }

  add(place: Place): () => void {
    this.places.add(place);
    return () => this.places.delete(place);
  }

  /** What was left for the same on these visits, the latest first. */
  left(key: string, visits = this.navigator.visits()): KeptForm[] {
    const forms = visits.flatMap((visit) => [...(visit.forms ?? [])].reverse());
    return forms.flatMap(([form, itsKey]) => (itsKey === key && form.isChanged() ? form : []));
  }

  /** It was dropped, or another one goes on from it. */
  forget(form: KeptForm): void {
    for (const { forms } of this.navigator.visits()) forms?.delete(form);
  }

  /** Lets a form begin anew. What is unsaved in it stays where it was typed. */
  setAside(form: KeptForm, key: string): void {
    const visit = this.navigator.visits().find(({ forms }) => forms?.has(form)) ?? this.navigator.shown;
    this.forget(form);
    if (isUnsaved(form)) (visit.forms ??= new Map()).set(form.setAside(), key);
  }

  /** Something is typed on the screen that is shown. */
  isTyping(): boolean {
    return this.shown().some(({ form }) => form().isChanged());
  }

  private leave(): void {
    const navigation = this.router.currentNavigation();
    const next = this.navigator.returnedTo(navigation);
    // The browser's way back may lead past what comes before the form, or to what was looked at from there. It may also
    // have been meant for what lies over the form.
    const isMeant = navigation?.trigger !== 'popstate' || !document.querySelector(COVERS);
    const isDropped = isReturn(navigation) && isMeant && (!next || next === this.navigator.before);
    for (const place of this.shown()) {
      const form = place.form();
      const forms = (this.navigator.shown.forms ??= new Map<KeptForm, string>());
      if (isDropped && !form.isOwed?.()) forms.delete(form);
      // Any other would hold its page for the whole stay.
      else if (form.isChanged() || form.isOwed?.()) forms.set(form, place.key());
    }
  }

  private shown(): Place[] {
    const path = pathOf(this.router.url);
    return [...this.places].filter((place) => place.path === path);
  }
}

/**
 * Keeps the form of a page, or of a sheet that names itself and its record. Call it in the constructor. `goOnFrom` lets
 * the form, which is unchanged then, go on from an earlier one.
 */
export function injectKeeping<Form extends KeptForm>(
  form: () => Form,
  goOnFrom: (earlier: Form) => unknown,
  sheet?: () => string,
): Keeping {
  const keeper = inject(KeptForms);
  const navigator = inject(NavigatorService);
  const router = inject(Router);
  const path = ownPath(router);
  // A saved record is the same, whatever its form is opened for beside it.
  const own = /\/\d+;/.test(path) ? withoutScope(path) : path;
  const key = () => sheet?.() ?? own;
  inject(DestroyRef).onDestroy(keeper.add({ path, key, form }));
  let returned: Visit | undefined = navigator.returnedTo(router.currentNavigation());

  const offered = signal<KeptForm | undefined>(undefined);
  const look = (place = 0) =>
    offered.set(
      keeper
        .left(key())
        .filter((left) => left !== form() && !left.isSaved?.())
        .at(place),
    );
  const begin = () => {
    if (!form().isSaving?.()) keeper.setAside(form(), key());
    look();
  };
  const goOn = (earlier: KeptForm) => {
    begin();
    goOnFrom(earlier as Form);
    // The latest is what was set aside just now: so each one comes in its turn.
    look(-1);
  };
  return {
    open: () => {
      const [earlier] = returned ? keeper.left(key(), [returned]) : [];
      returned = undefined;
      if (earlier) {
        keeper.forget(earlier);
        goOn(earlier);
      } else begin();
      return !!earlier;
    },
    begin,
    // What was left may be on its way to the server yet, or saved by now.
    isOffering: computed(() => !!offered() && isUnsaved(offered()!) && !form().isSaving?.()),
    goOn: () => {
      const left = offered()!;
      keeper.forget(left);
      // The page where it was left may still be there, and would save it once more.
      goOn(left.setAside());
    },
    drop: () => {
      keeper.forget(offered()!);
      look();
    },
  };
}
