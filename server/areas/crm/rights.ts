/*
 * Builds the one right that both CRM wizards ask for.
 */
import { holders } from '../../orm/rights.ts';

export const sells = holders('sales_team.group_sale_salesman');
