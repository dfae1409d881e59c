/*
 * Checks which management entries a user gets for the groups held, with none, one and four groups.
 */
import { expect, it } from 'vitest';
import { managementEntries } from './side-menu-entries';

it.each([
  [[], ['EVENTS', 'TODO']],
  [['sales_team.group_sale_salesman'], ['EVENTS', 'TODO', 'SALES']],
  [
    [
      'purchase.group_purchase_user',
      'sales_team.group_sale_salesman',
      'project.group_project_user',
      'helpdesk.group_helpdesk_user',
    ],
    ['EVENTS', 'TODO', 'HELPDESK', 'PROJECTS', 'SALES', 'PURCHASES'],
  ],
])('a member of %j manages %j', (held: string[], shown) => {
  // The third case lists its groups in another order than the expected titles: the order is the
  // menu's, not that of the groups.
  const titles = managementEntries((group) => held.includes(group)).map(({ title }) => title);
  expect(titles).toEqual(shown.map((title) => `MENU_ITEM_${title}`));
});
