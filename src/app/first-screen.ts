import { db } from '@core/database/database';
import { askedAddress } from '@core/navigation/asked-address';
import { deviceStore } from '@core/settings/device-store';
import { STORAGE_KEY_PASS } from '@core/settings/keys';

/**
 * Who is signed in sees the wall first, unless a browser asks for another screen. All that it takes is fetched at once
 * while the app starts, not each file by the one before it.
 */
export function fetchFirstScreen(): void {
  if (!deviceStore.get(STORAGE_KEY_PASS)) return;
  void Promise.allSettled([
    import('@core/settings/aes'),
    db(),
    import('./area.routes'),
    import('@ui/basics/icon/icons'),
    askedAddress() ?? import('./pages/wall/wall-list/wall-list.page'),
  ]);
}
