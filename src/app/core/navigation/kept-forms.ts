import { DestroyRef, inject, Injectable } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { LocalConfigProvider } from '../settings/local-config.provider';
import { isReturn, ownPath, pathOf } from './directions';

/** What its keeper asks of a form. */
export interface KeptForm {
  isChanged(): boolean;
  /** Its user may believe it saved: the save is under way, or has failed while another screen was shown. */
  isOwed?(): boolean;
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
 * is kept here, whatever becomes of its page, and the next form at its address goes on from it.
 */
@Injectable({ providedIn: 'root' })
export class KeptForms {
  private readonly router = inject(Router);
  private readonly settings = inject(LocalConfigProvider);

  /** The forms of all living pages and open sheets. */
  private readonly places = new Set<Place>();
  private readonly kept = new Map<string, KeptForm>();

  constructor() {
    this.router.events.subscribe((event) => event instanceof NavigationStart && this.leave());
  }

  add(place: Place): () => void {
    this.places.add(place);
    return () => this.places.delete(place);
  }

  take(key: string): KeptForm | undefined {
    const form = this.kept.get(key);
    this.kept.delete(key);
    return form;
  }

  /** Something is typed on the screen that is shown. */
  isTyping(): boolean {
    return this.shown().some(({ form }) => form().isChanged());
  }

  private leave(): void {
    // The next user, too, begins without them.
    if (!this.settings.isLogin()) return this.kept.clear();
    const isDropped = isReturn(this.router.currentNavigation());
    for (const [key, form] of this.shown().map((place) => [place.key(), place.form()] as const)) {
      if (form.isOwed?.() || (form.isChanged() && !isDropped)) this.kept.set(key, form);
      else this.kept.delete(key);
    }
  }

  private shown(): Place[] {
    const path = pathOf(this.router.url);
    return [...this.places].filter((place) => place.path === path);
  }
}

/**
 * Keeps the form of a page, or of a sheet that names itself and its record. Call it in the constructor, and what it
 * gives once at each opening: that is the form from which this one goes on. A page that is opened anew begins without,
 * unless its record exists (`isKnown`), or what was typed didn't reach the server.
 */
export function injectKeeping<Form extends KeptForm>(
  form: () => Form,
  sheet?: () => string,
): (isKnown?: boolean) => Form | undefined {
  const keeper = inject(KeptForms);
  const router = inject(Router);
  const path = ownPath(router);
  const key = () => path + (sheet?.() ?? '');
  inject(DestroyRef).onDestroy(keeper.add({ path, key, form }));
  let isReturned = !!sheet || isReturn(router.currentNavigation());
  return (isKnown = false) => {
    const earlier = keeper.take(key()) as Form | undefined;
    const goesOn = isReturned || earlier?.isOwed?.() || (isKnown && !earlier?.isSaved?.());
    isReturned = !!sheet;
    return goesOn && earlier !== form() ? earlier : undefined;
  };
}
