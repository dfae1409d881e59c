import { inject, type Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { UsersService } from '@core/session/users.service';
import { map, switchMap } from 'rxjs';

/** The signed-in user's partner, by which their registrations are known: the device holds it once they have signed in. */
export function injectOwnPartner(): Signal<number | undefined> {
  const users = inject(UsersService);
  const known = users.getUserState().pipe(switchMap(() => users.loadLocalUserInfo()));
  return toSignal(known.pipe(map((user) => user?.partner_id)));
}
