import { inject, Injectable } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { CONFIG_PAGE_BACKEND_START } from '../../../config';
import { deviceStore } from '../settings/device-store';
import { STORAGE_KEY_USER } from '../settings/keys';
import { isStartPage } from './asked-address';
import { asBack, directionOf, isReturn, isShowing, pathOf } from './directions';
import type { KeptForm } from './kept-forms';

/** A screen on the way back. */
export interface Visit {
  address: string;
  /** Where that address redirected to. */
  ledTo?: string;
  /** What its opener handed over. */
  state?: Record<string, unknown>;
  /** As it was left, by the names that `KeptForms` gives them. */
  forms?: Map<string, KeptForm>;
}

/** Something was typed there that isn't saved. */
const isHalfWritten = ({ forms }: Visit) =>
  [...(forms?.values() ?? [])].some((form) => form.isChanged() && !form.isSaved?.());

/** What a browser holds of a screen, on its way back and over a reload. */
interface Entry {
  /** Who has seen the screen. */
  seenBy?: string;
  kept?: Record<string, unknown>;
}

/** A browser's way back outlives the stay: whether somebody else has left this on it. */
export function isForeign(entry: unknown): boolean {
  const { seenBy } = (entry ?? {}) as Entry;
  return seenBy !== undefined && seenBy !== deviceStore.get(STORAGE_KEY_USER);
}

/** What the shown screen has told `keep`. The browser holds it over a reload. */
export const keptState = () => (isForeign(history.state) ? undefined : (history.state as Entry | null)?.kept);

/**
 * The visited addresses, cut back at each return, so that going back never runs in circles: A, B, C, B leads back to A.
 * Only a half-written form is never cut off, however often its neighbours are opened anew.
 */
@Injectable({ providedIn: 'root' })
export class NavigatorService {
  private readonly router = inject(Router);

  /** Ends with the screen that is shown. An entry stays the same object as long as its page lives. */
  private navigationProccess: Visit[] = [];
  /** Half-written, though no way back leads there any more. */
  private apart: Visit[] = [];

  constructor() {
    this.router.events.subscribe((event) => event instanceof NavigationEnd && this.record(event));
  }

  /** Adds to what the way back hands to the shown screen, should its page have ended by then, and a reload as well. */
  keep(state: object): void {
    const kept = { ...(this.shown.state?.['kept'] as object), ...state };
    this.shown.state = { ...this.shown.state, ...kept, kept };
    // The browser's own step has led on already.
    if (this.router.currentNavigation()?.trigger === 'popstate') return;
    history.replaceState({ ...(history.state as object), ...kept, kept }, '');
  }

  /**
   * What ends after its screen was left navigates nowhere. Call it at the tap (or in `ionViewWillEnter`); the answer
   * tells whether that very screen is still the one shown, not one opened anew at its address.
   *
   *     const isStillHere = this.navigator.here();
   *     await ...;
   *     if (isStillHere()) this.navigator.onClick_BeforePage();
   */
  here(): () => boolean {
    const entry = this.shown;
    const path = pathOf(this.router.url);
    return () => entry === this.shown && isShowing(this.router, path);
  }

  /**
   * Goes back one entry, or to the start page. A page that a tab or the menu has ended meanwhile is built with the
   * state of its opening, such as the post whose comments it shows. With `replaceUrl`, the browser's own way back
   * doesn't lead to the left screen again.
   */
  onClick_BeforePage(replaceUrl = false): void {
    const { state } = this.before ?? {};
    void this.router.navigateByUrl(this.getDefaultHref(), { ...asBack, replaceUrl, state });
  }

  getDefaultHref(): string {
    return this.before?.address ?? this.startOfScreen();
  }

  /** Returns past a screen and all that came after it, if there is anything before. */
  returnBefore(address: string): boolean {
    const known = this.navigationProccess.findIndex((visit) => visit.address === address);
    if (known < 1) return false;
    this.navigationProccess.length = known + 1;
    this.onClick_BeforePage(true);
    return true;
  }

  /** The start page ends the way back, unless that leads to a half-written form. */
  isAtStart(): boolean {
    return isStartPage(this.router.url) && !this.navigationProccess.slice(0, -1).some(isHalfWritten);
  }

  /** Whether the way back leads there. */
  leadsTo(visit: Visit): boolean {
    return this.navigationProccess.includes(visit);
  }

  /** All where a form may have been left, the latest first. */
  visits(): Visit[] {
    return [...this.apart, ...this.navigationProccess].reverse();
  }

  /** Puts an address before all that were visited. */
  beginWith(address: string): void {
    this.navigationProccess.unshift({ address });
  }

  clearHistory(): void {
    this.navigationProccess = [];
    this.apart = [];
  }

  /** Where a screen leads back to that has none before it: the `before` of its route's data, else the start page. */
  startOfScreen(): string {
    let route = this.router.routerState.snapshot.root;
    while (route.firstChild) route = route.firstChild;
    return route.data['before'] ?? CONFIG_PAGE_BACKEND_START;
  }

  get shown(): Visit {
    return this.navigationProccess.at(-1)!;
  }

  private get before(): Visit | undefined {
    const earlier = this.navigationProccess.slice(0, -1);
    // The form that has kept a circle may be saved by now.
    const known = this.shown ? this.find(this.shown, earlier) : -1;
    return known < 0 ? earlier.at(-1) : earlier[known - 1];
  }

  /**
   * Records the navigation that has just ended, by the address that was asked for. Where that led counts as the same
   * screen: the browser returns to "/app/groups/groups" when the tab has asked for "/app/groups". With `replaceUrl` it
   * takes the place of the screen that it leaves.
   */
  private record({ url, urlAfterRedirects }: NavigationEnd): void {
    const navigation = this.router.lastSuccessfulNavigation();
    if (directionOf(navigation) === 'root') this.navigationProccess = this.navigationProccess.map((e) => ({ ...e }));
    const way = this.navigationProccess;
    const left = [...way];
    // The router marks the browser's own steps as replacing, too.
    if (navigation?.extras.replaceUrl && navigation.trigger === 'imperative') way.pop();
    const visit: Visit = { address: url, ledTo: urlAfterRedirects };
    const known = this.find(visit, way, isReturn(navigation));
    if (known >= 0) way.length = known + 1;
    else way.push(visit);
    this.shown.ledTo = urlAfterRedirects;
    if (!isReturn(navigation) || !this.shown.state) this.shown.state = navigation?.extras.state;
    this.apart.push(...left.filter((visit) => !way.includes(visit) && isHalfWritten(visit)));
    history.replaceState(
      { ...(history.state as Entry), seenBy: deviceStore.get(STORAGE_KEY_USER) } satisfies Entry,
      '',
    );
  }

  /** Looks for a screen since the last half-written form, or there as well. */
  private find({ address, ledTo }: Visit, way: Visit[], orThere = false): number {
    const first = way.map(isHalfWritten).lastIndexOf(true) + (orThere ? 0 : 1);
    const isThere = (visit: Visit, index: number) =>
      index >= first && (visit.address === address || visit.ledTo === ledTo);
    return way.map(isThere).lastIndexOf(true);
  }
}
