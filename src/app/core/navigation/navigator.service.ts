import { inject, Injectable } from '@angular/core';
import { type Navigation, NavigationEnd, NavigationStart, Router } from '@angular/router';
import { CONFIG_PAGE_BACKEND_START } from '../../../config';
import { deviceStore } from '../settings/device-store';
import { STORAGE_KEY_USER } from '../settings/keys';
import { isStartPage } from './asked-address';
import { asBack, directionOf, isReturn, isShowing, pathOf } from './directions';
import type { KeptForm } from './kept-forms';

/** A screen as somebody came to it: on the way back, and in the browser's own history. */
export interface Visit {
  address: string;
  /** Where that address redirected to. */
  ledTo?: string;
  state: VisitState;
  /** Stands for its page: another one, where that is made anew. */
  page: object;
  /** As they were left, with the names that `KeptForms` gives them. */
  forms?: Map<KeptForm, string>;
}

/** What its opener handed over, and what the app adds to that. The browser holds the same, also over a reload. */
interface VisitState extends Readonly<Record<string, unknown>> {
  /** Names the visit. */
  visit?: string;
  /** Who has seen the screen. */
  seenBy?: string;
  /** What the screen has told `keep`. */
  kept?: Readonly<Record<string, unknown>>;
}

/** Something was typed there that isn't saved. */
const isHalfWritten = ({ forms }: Visit) =>
  [...(forms?.keys() ?? [])].some((form) => form.isChanged() && !form.isSaved?.());

/** A browser's way back outlives the stay: whether somebody else has left this on it. */
export function isForeign(entry: unknown): boolean {
  const { seenBy } = (entry ?? {}) as VisitState;
  return seenBy !== undefined && seenBy !== deviceStore.get(STORAGE_KEY_USER);
}

/** What the screen that is shown, or is being opened, has told `keep`. */
export const keptState = () => (isForeign(history.state) ? undefined : (history.state as VisitState | null)?.kept);

/**
 * The visited addresses, cut back at each return, so that going back never runs in circles: A, B, C, B leads back to A.
 * Only a half-written form is never cut off, however often its neighbours are opened anew.
 */
@Injectable({ providedIn: 'root' })
export class NavigatorService {
  private readonly router = inject(Router);

  /** Ends with the screen that is shown. */
  private navigationProccess: Visit[] = [];
  /** All of the stay, by their names; also those to which only the browser's own steps lead. */
  private readonly named = new Map<string, Visit>();
  private count = 0;

  constructor() {
    this.router.events.subscribe((event) => {
      if (event instanceof NavigationStart) this.recall(this.router.currentNavigation()!);
      else if (event instanceof NavigationEnd) this.record(event);
    });
  }

  /** Hands this to the screen, by its name in `keptState`, should it be made anew by a way back or a reload. */
  keep(name: string, value: unknown): void {
    const { shown } = this;
    const kept = { ...shown.state.kept, [name]: value };
    shown.state = { ...shown.state, kept };
    // The browser's own step has led on already.
    if (this.router.currentNavigation()?.trigger === 'popstate') return;
    history.replaceState({ ...(history.state as object), kept }, '');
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
    const page = this.shown?.page;
    const path = pathOf(this.router.url);
    return () => page === this.shown?.page && isShowing(this.router, path);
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

  /** All of the stay, the latest first. */
  visits(): Visit[] {
    return [...this.named.values()].reverse();
  }

  /** The visit to which a navigation returns, be it by the app's way back or by the browser's, back or forward. */
  returnedTo(navigation: Navigation | null): Visit | undefined {
    return this.named.get((navigation?.extras.state as VisitState | undefined)?.visit ?? '');
  }

  /** Puts an address before all that were visited. */
  beginWith(address: string): void {
    this.navigationProccess.unshift(this.begin(address));
  }

  clearHistory(): void {
    this.navigationProccess = [];
    this.named.clear();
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

  /** Where the way back leads. */
  get before(): Visit | undefined {
    const earlier = this.navigationProccess.slice(0, -1);
    // The form that has kept a circle may be saved by now.
    const known = this.shown ? this.find(this.shown, earlier) : -1;
    return known < 0 ? earlier.at(-1) : earlier[known - 1];
  }

  /** What a screen kept while the browser's own step led away from it isn't in the browser's entry yet. */
  private recall(navigation: Navigation): void {
    const visit = this.returnedTo(navigation);
    if (visit) navigation.extras.state = { ...navigation.extras.state, ...visit.state };
  }

  /**
   * Records the navigation that has just ended, by the address that was asked for. Where that led counts as the same
   * screen: the browser returns to "/app/groups/groups" when the tab has asked for "/app/groups". With `replaceUrl` it
   * takes the place of the screen that it leaves.
   */
  private record({ url, urlAfterRedirects }: NavigationEnd): void {
    const navigation = this.router.lastSuccessfulNavigation();
    const way = this.navigationProccess;
    if (directionOf(navigation) === 'root') for (const visit of way) visit.page = {};
    // The router marks the browser's own steps as replacing, too.
    if (navigation?.extras.replaceUrl && navigation.trigger === 'imperative') way.pop();
    const returned = this.returnedTo(navigation);
    let known = returned ? way.indexOf(returned) : -1;
    // A page that isn't on the way back any more has ended.
    if (returned && known < 0) returned.page = {};
    if (known < 0) known = this.find({ address: url, ledTo: urlAfterRedirects }, way, isReturn(navigation));
    const met = isReturn(navigation) ? way[known] : undefined;
    const visit = returned ?? met ?? this.begin(url, navigation?.extras.state);
    visit.ledTo = urlAfterRedirects;
    if (known >= 0) way.length = known;
    way.push(visit);
    const seenBy = deviceStore.get(STORAGE_KEY_USER);
    history.replaceState({ ...(history.state as object), ...visit.state, seenBy } satisfies VisitState, '');
  }

  /** Its name is like no other's, also after a reload. */
  private begin(address: string, state?: VisitState): Visit {
    const name = `${performance.timeOrigin} ${++this.count}`;
    const visit = { address, state: { ...state, visit: name }, page: {} };
    this.named.set(name, visit);
    return visit;
  }

  /** Looks for a screen since the last half-written form, or there as well. */
  private find({ address, ledTo }: Pick<Visit, 'address' | 'ledTo'>, way: Visit[], orThere = false): number {
    const first = way.map(isHalfWritten).lastIndexOf(true) + (orThere ? 0 : 1);
    const isThere = (visit: Visit, index: number) =>
      index >= first && (visit.address === address || visit.ledTo === ledTo);
    return way.map(isThere).lastIndexOf(true);
  }
}
