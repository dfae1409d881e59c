import { inject, signal } from '@angular/core';
import { UsersService } from '@core/session/users.service';

/** The signed-in user's partner, by which their registrations are known. `find` never rejects. */
export function injectOwnPartner() {
  const users = inject(UsersService);
  const id = signal<number | undefined>(undefined);
  return {
    id: id.asReadonly(),
    /** The record on the device tells the partner long before the server does. */
    async find(): Promise<void> {
      try {
        id.set((await users.loadLocalUserInfo())?.partner_id || id());
        id.set((await users.getUser(true)).partner_id);
      } catch (error) {
        console.error(error);
      }
    },
  };
}
