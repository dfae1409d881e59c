import type { Area } from './area.ts';
import { base } from './base/base.ts';
import { talk } from './talk/talk.ts';

/** All areas. A later one may add to the models of an earlier one. */
export const areas: Area[] = [base, talk];
