import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { isShowing } from '../navigation/directions';
import { OdooProvider } from '../server/odoo.provider';
import { deviceStore } from '../settings/device-store';
import { STORAGE_KEY_PASS } from '../settings/keys';

const END_LIMIT_MS = 1000;

/** The tabs of a browser share the stored account, but not its session: where one signs in or out, the others start anew. */
export function followOtherTabs(): void {
  const odoo = inject(OdooProvider);
  const router = inject(Router);

  const startAnew = async () => {
    if (!deviceStore.get(STORAGE_KEY_PASS)) await odoo.destroySession(AbortSignal.timeout(END_LIMIT_MS));
    location.replace(document.baseURI);
  };
  window.addEventListener('storage', ({ key }) => {
    // A mailed link can be read only once: whoever sets a new password goes on.
    if ((key === STORAGE_KEY_PASS || key === null) && !isShowing(router, '/reset-password')) void startAnew();
  });
}
