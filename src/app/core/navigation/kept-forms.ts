import { DestroyRef, inject, Injectable } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { isReturn, ownPath, pathOf } from './directions';
import { NavigatorService, type Visit } from './navigator.service';

/** What its keeper asks of a form. */
export interface KeptForm {
  isChanged(): boolean;
  /** Its user may believe it saved: the save is under way, or has failed while another screen was shown. */
  isOwed?(): boolean;
  isSaving?(): boolean;
  isSaved?(): boolean;
}

interface Place {
  path: string;
  /** Among the forms of a path, sheets name themselves. */
  key: () => string;
  form: () => KeptForm;
}

/**
 * What was typed lives until it is saved, or dropped by its form's own way back. A form that is left in any other way
 * stays with its screen on the way back, whatever becomes of the page.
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

  /**
   * The form from which another one goes on. At a return that is the one which was left there. A new record begins anew,
   * unless an earlier one didn't reach the server, or no way back leads to it.
   */
  take(key: string, isKnown: boolean, returned?: Visit): KeptForm | undefined {
    const isMeant = (visit: Visit) => {
      const form = visit.forms?.get(key);
      if (!form?.isChanged()) return false;
      if (visit === returned) return true;
      if (isKnown || form.isSaved?.()) return !form.isSaved?.();
      return !form.isSaving?.() && (form.isOwed?.() || !this.navigator.leadsTo(visit));
    };
    const forms = [...(returned ? [returned] : []), ...this.navigator.visits()].find(isMeant)?.forms;
    const form = forms?.get(key);
    forms?.delete(key);
    return form;
  }

  /** Something is typed on the screen that is shown. */
  isTyping(): boolean {
    return this.shown().some(({ form }) => form().isChanged());
  }

  private leave(): void {
    const navigation = this.router.currentNavigation();
    const next = this.navigator.returnedTo(navigation);
    // The browser's way back may lead past what comes before the form, or to what was looked at from there.
    const isDropped = isReturn(navigation) && (!next || next === this.navigator.before);
    for (const place of this.shown()) {
      const [key, form] = [place.key(), place.form()];
      const forms = (this.navigator.shown.forms ??= new Map<string, KeptForm>());
      if (isDropped && !form.isOwed?.()) forms.delete(key);
      // Any other would hold its page for the whole stay. One that wasn't filled yet hasn't taken what it goes on from.
      else if (form.isChanged() || form.isOwed?.()) forms.set(key, form);
    }
  }

  private shown(): Place[] {
    const path = pathOf(this.router.url);
    return [...this.places].filter((place) => place.path === path);
  }
}

/**
 * Keeps the form of a page, or of a sheet that names itself and its record. Call it in the constructor, and what it
 * gives once at each opening: that is the form from which this one goes on, if any. `isKnown` says that a new opening
 * means the same, such as that of a record.
 */
export function injectKeeping<Form extends KeptForm>(
  form: () => Form,
  sheet?: () => string,
): (isKnown?: boolean) => Form | undefined {
  const keeper = inject(KeptForms);
  const navigator = inject(NavigatorService);
  const router = inject(Router);
  const path = ownPath(router);
  const key = () => path + (sheet?.() ?? '');
  inject(DestroyRef).onDestroy(keeper.add({ path, key, form }));
  let returned = navigator.returnedTo(router.currentNavigation());
  return (isKnown = false) => {
    const earlier = keeper.take(key(), isKnown || !!sheet, returned) as Form | undefined;
    returned = undefined;
    return earlier !== form() ? earlier : undefined;
  };
}
