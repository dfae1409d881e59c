import { inject } from '@angular/core';
import { RedirectCommand, Router } from '@angular/router';
import { CONFIG_PAGE_BACKEND_START } from '../../../config';
import { asRoot } from '../navigation/directions';
import { UsersService } from './users.service';

/** Lets a route open only while a password is stored on the device; a refusal leaves the screen as it is. */
export const signedIn = (): boolean => inject(UsersService).isLogin();

/** The browser's history may still hold the sign-in screen: who is signed in gets the start page in its place. */
export const signedOut = () =>
  !signedIn() ||
  new RedirectCommand(inject(Router).parseUrl(CONFIG_PAGE_BACKEND_START), { ...asRoot, replaceUrl: true });
