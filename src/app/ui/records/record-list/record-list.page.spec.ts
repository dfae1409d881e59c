/*
 * Checks which filter a list page has when it is opened a second time, by its address and the kind
 * of navigation. Each case opens the list, chooses filter 2, goes to another address and comes
 * back, with one page instance living through it all.
 */
import { ElementRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { type NavigationBehaviorOptions, provideRouter, Router } from '@angular/router';
import { LoadingService } from '@core/dialogs/loading.service';
import { asBack } from '@core/navigation/directions';
import { OdooProvider } from '@core/server/odoo.provider';
import { UsersService } from '@core/session/users.service';
import { EMPTY } from 'rxjs';
import { expect, it } from 'vitest';
import { askedServer } from '../../../../testing/asked-server';
import type { ListTable } from './list-table';
import { RecordListPage } from './record-list.page';

class BoatListPage extends RecordListPage<{ id: number }> {
  protected override readonly table: ListTable<{ id: number }> = {
    model: 'harbour.boat',
    fields: ['name'],
    // Number 2 is the filter that the test chooses; 1, expected after widening, isn't in this
    // table.
    filters: () => [[2, 'COMUN_DATE_TODAY', [['day', '=', 1]]]],
  };
}

// Only a scoped address opened afresh widens the choices; going back, or having no scope, leaves
// 2.
it.each<[string, string, NavigationBehaviorOptions, filter: number]>([
  ['a counter means all that it counts', '/boats;client=5', {}, 1],
  ['a return finds the list as it was left', '/boats;client=5', asBack, 2],
  ["the menu's list keeps what was chosen", '/boats', {}, 2],
])('%s', async (_, address, opening, filter) => {
  let page!: BoatListPage;
  const openPage = () => {
    // Route guards run in an injection context, which the page's `inject` calls need. `??=` keeps
    // the first page at the second opening; a new one would lose the chosen filter.
    page ??= new BoatListPage();
    return true;
  };
  const { odoo, loading } = askedServer();
  TestBed.configureTestingModule({
    providers: [
      { provide: ElementRef, useValue: new ElementRef(document.createElement('boat-list')) },
      provideRouter([
        { path: 'boats', canActivate: [openPage], children: [] },
        { path: '**', children: [] },
      ]),
      { provide: OdooProvider, useValue: odoo },
      { provide: LoadingService, useValue: loading },
      { provide: UsersService, useValue: { getUserState: () => EMPTY } },
    ],
  });
  const router = TestBed.inject(Router);
  await router.navigateByUrl(address);
  // Lets pending effects run before the filter is set or checked.
  TestBed.tick();
  page.list.choices.preset({ filter: 2 });
  await router.navigateByUrl('/boat/7');
  await router.navigateByUrl(address, opening);
  TestBed.tick();
  expect(page.list.choices.filter()!.value).toBe(filter);
});
