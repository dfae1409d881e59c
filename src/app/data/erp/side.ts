import { inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';

/** Whether a screen is about what the company sells and to whom, or about what it buys and from whom. */
export type Side = 'sales' | 'purchases';

/** The side of the screen that is being made, from its route's data. */
export const injectSide = (): Side => inject(ActivatedRoute).snapshot.data['side'] as Side;
