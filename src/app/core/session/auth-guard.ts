import { inject } from '@angular/core';
import { RedirectCommand, Router } from '@angular/router';
import { CONFIG_PAGE_BACKEND_START } from '../../../config';
import { asRoot } from '../navigation/directions';
import { isForeign } from '../navigation/navigator.service';
import { UsersService } from './users.service';

const startPage = () =>
  new RedirectCommand(inject(Router).parseUrl(CONFIG_PAGE_BACKEND_START), { ...asRoot, replaceUrl: true });

/**
 * Lets a route open only while a password is stored on the device; a refusal leaves the screen as it is. The start page
 * takes the place of what an earlier user has left in the browser's history.
 */
export const signedIn = () =>
  inject(UsersService).isLogin() && (!isForeign(inject(Router).currentNavigation()?.extras.state) || startPage());

/** The browser's history may still hold the sign-in screen: who is signed in gets the start page in its place. */
export const signedOut = () => !inject(UsersService).isLogin() || startPage();
