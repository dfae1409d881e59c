import { inject } from '@angular/core';
import type { Pair } from '@core/server/types';
import { LocalConfigProvider } from '@core/settings/local-config.provider';
import { dayjs } from '@core/tools/dates';

/**
 * Gives the address of the icon of a record's priority or type; undefined where it has none. The address changes with
 * the record, so that the phone keeps the picture until then.
 */
export function injectIconAddress() {
  const settings = inject(LocalConfigProvider);
  return (model: string, linked: Pair, record: { __last_update: string }): string | undefined => {
    if (!linked) return undefined;
    const stamp = dayjs(record.__last_update).format('YYYYMMDDhhmmss');
    return `${settings.getServer()}/web/image?model=${model}&field=icon&id=${linked[0]}&unique=${stamp}`;
  };
}
