import type { Route, Routes } from '@angular/router';
import { signedIn } from '../session/auth-guard.service';

/** A bare area address leads on to the area's first screen. */
export const startsAt = (redirectTo: string): Route => ({ path: '', pathMatch: 'full', redirectTo });

/** Screens that ask again whether someone is signed in. */
export const guarded = (...routes: Routes): Routes => routes.map((route) => ({ ...route, canActivate: [signedIn] }));
