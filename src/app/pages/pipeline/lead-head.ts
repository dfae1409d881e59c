import type { Translate } from '@core/i18n/inject-translate';
import { TONES } from '@data/code-tone';
import type { Lead } from '@data/erp/pipeline.models';
import { amount } from '@ui/basics/filters/amount.pipe';

/** What may come of it, and how likely that is: "$1,450.00 at 10%". */
export const prospect = ({ planned_revenue, probability }: Lead, translate: Translate): string =>
  `${amount(planned_revenue || 0)} ${translate('COMUN_AT')} ${probability || 0}%`;

export const stageBadge = ({ stage_id }: Lead) =>
  stage_id && { code: stage_id[0], text: stage_id[1], tone: TONES.underWay };
