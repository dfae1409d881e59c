import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, skip } from 'rxjs';
import { UsersService } from './users.service';

/**
 * Runs after each sign-in that follows. What a screen asks for during one waits for it by itself; here it asks again for
 * what a failed one has kept away.
 */
export function onSignIn(run: () => void): void {
  inject(UsersService).getUserState().pipe(skip(1), filter(Boolean), takeUntilDestroyed()).subscribe(run);
}
