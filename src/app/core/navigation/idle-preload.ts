import { Injectable } from '@angular/core';
import type { PreloadingStrategy, Route } from '@angular/router';
import { catchError, EMPTY, finalize, from, mergeMap, type Observable } from 'rxjs';
import { stillness } from '../tools/idle';
import { pause } from '../tools/pause';

const FIRST_SCREEN_MS = 3000;

/** What a sign-in needs once the server has answered. */
const fetchTools = () => Promise.allSettled([import('../database/app-db'), import('../settings/aes')]);

/** Fetches the screens one by one while nothing else happens, so that no tap or scroll waits behind them. */
@Injectable({ providedIn: 'root' })
export class IdlePreload implements PreloadingStrategy {
  private gate: Promise<unknown> = pause(FIRST_SCREEN_MS).then(stillness).then(fetchTools);

  preload(route: Route, load: () => Observable<unknown>): Observable<unknown> {
    let free: () => void = () => undefined;
    const turn = this.gate.then(stillness);
    // A route with routes of its own ends only after them: waiting for it would lock the queue.
    this.gate = route.loadChildren ? turn : new Promise<void>((done) => (free = done));
    return from(turn).pipe(
      mergeMap(load),
      catchError(() => EMPTY),
      finalize(() => free()),
    );
  }
}
