import { inject, Injectable } from '@angular/core';
import { UsersService } from './users.service';

/** Lets a route open only while a password is stored on the device; a refusal leaves the screen as it is. */
@Injectable({ providedIn: 'root' })
export class AuthGuardService {
  private readonly users = inject(UsersService);

  canActivate(): boolean {
    return this.users.isLogin();
  }
}

/** The guard as route tables take it. */
export const signedIn = (): boolean => inject(AuthGuardService).canActivate();
