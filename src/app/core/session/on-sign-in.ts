import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, skip } from 'rxjs';
import { UsersService } from './users.service';

/**
 * Runs after each sign-in that follows, for what a failed one has kept away. What is asked for during one waits for it by
 * itself, and a read whose failure is shown is repeated by that.
 */
export function onSignIn(run: () => void): void {
  inject(UsersService).getUserState().pipe(skip(1), filter(Boolean), takeUntilDestroyed()).subscribe(run);
}
