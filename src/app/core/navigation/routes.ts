import type { Route } from '@angular/router';

/** A bare area address leads on to the area's first screen. */
export const startsAt = (redirectTo: string): Route => ({ path: '', pathMatch: 'full', redirectTo });
