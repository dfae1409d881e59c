/*
 * Runs one link at a time through the real `ClickToolService`, and `ownLink` with it, and compares
 * where it ends up. Navigation and the partner lookup are replaced by recorders, so a result is
 * the address handed to the router, a text such as "partner 21", or undefined where neither was
 * called. The three tables cover which screen opens, which number counts as the record's, and what
 * must stay without effect.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { describe, expect, it, vi } from 'vitest';
import { CommunityDataService } from '../directory/community-data.service';
import { ClickToolService } from './click-tool.service';

// A test's own server is that of the page, "localhost".

/** Where a link leads: an address, a partner's id, or nowhere. */
function opened(link: string): string | undefined {
  const partner = vi.fn();
  // `configureTestingModule` throws once something has been injected, so each call starts from a
  // reset module.
  TestBed.resetTestingModule().configureTestingModule({
    providers: [
      { provide: CommunityDataService, useValue: { onSelect_Partner: (id: number) => partner(`partner ${id}`) } },
    ],
  });
  // Spied on before the link opens, and on the same root router that the service injects. The
  // mocked answer keeps navigation from running, so no route has to exist.
  const open = vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
  TestBed.inject(ClickToolService).openServerLink(link);
  // A link causes one of the two calls at most; with neither, the empty array leaves `address`
  // undefined.
  const [address] = open.mock.calls[0] ?? partner.mock.calls[0] ?? [];
  return address as string | undefined;
}

// Order in `SCREENS` decides some rows: "/business/company/acme-3/members" fits both "/members"
// and "/business/company", and the earlier "/members" wins. Its id is read as "3/members", of
// which `parseInt` keeps 3, just as "012" becomes 12.
describe('a link of the server opens', () => {
  it.each([
    ['/groups/my-group-12', '/app/groups/group-view/12'],
    ['/groups/12', '/app/groups/group-view/12'],
    ['/business/groups/team-4', '/app/groups/group-view/4'],
    ['/business/group/reparto-compartido-40', '/app/groups/group-view/40'],
    ['/services/saco-de-cafe-4', '/app/services/service-view/4'],
    ['/genericgroups/club-9', '/app/genericgroups/genericgroup-view/9'],
    ['/web#id=42&model=generic.group&view_type=form', '/app/genericgroups/genericgroup-view/42'],
    ['/professionals/ana-012', '/app/professionals/professional-view/12'],
    ['/wall/news/post-15', '/app/wall/wall-list;specific=15'],
    ['/web#model=sale.order&id=7&view_type=form', '/app/sales/quotation-view/7'],
    ['/web#model=network.order&id=9&view_type=form', '/app/network-orders/network-order-view/9'],
    ['/quote/-8', '/app/my-account/my-quotes-view/8'],
    ['/my/orders/-8', '/app/my-account/my-orders-view/8'],
    ['/my/invoices/inv-8', '/app/my-account/my-invoices-view/8'],
    ['/business/club/club-25', '/app/organizations/organization-view/25'],
    ['/business/organization/camara-26', '/app/organizations/organization-view/26'],
    ['/business/company/acme-3/members', '/app/professionals/professional-view/3'],
    ['/business/company/acme-3', '/app/business/business-view/3'],
    ['/event/summit-2024-7', '/app/my-events/my-event-view/7'],
    ['/event/summit-7/register', '/app/my-events/my-event-view/7'],
    ['/partners/ana-21', 'partner 21'],
  ])('%s', (link, address) => expect(opened(link)).toBe(address));
});

// Each link holds a second "-" or "/" that could be taken for the start of the id. In
// "/groups/team-12?lang=es-419" the last hyphen would give 419, so `ownLink` drops that value
// first. From the last row it drops only "next=/x/y-7", and 42 is then read from "id=42&".
describe('the record is the one that the link names', () => {
  it.each([
    // The host's own hyphen, or a value's, doesn't begin the id.
    ['https://my-shop.localhost/groups/12', '/app/groups/group-view/12'],
    ['www.localhost/groups/team-12', '/app/groups/group-view/12'],
    ['//www.localhost:8443/groups/team-12', '/app/groups/group-view/12'],
    ['https://localhost/web#id=42&model=generic.group&view_type=form', '/app/genericgroups/genericgroup-view/42'],
    ['/groups/team-12?lang=es-419', '/app/groups/group-view/12'],
    ['/groups/team-12#comment-5', '/app/groups/group-view/12'],
    ['/web?id=42&model=generic.group&next=/x/y-7&a=1', '/app/genericgroups/genericgroup-view/42'],
  ])('%s', (link, address) => expect(opened(link)).toBe(address));
});

// Links stop at different steps. Another site's becomes empty in `ownLink`, "/event/7/register"
// yields "register", which begins with no digit, and "/product/tamsel-5" has the id 5 but fits no
// row of `SCREENS`. The first column only names the test.
describe('nothing opens', () => {
  it.each([
    ['another site', 'https://other.example/groups/team-12'],
    ['a host that only ends alike', 'https://notlocalhost/groups/team-12'],
    ['another site with our name in front', 'https://localhost.other.example/groups/12'],
    ['another site, disguised', 'https://localhost@other.example/groups/12'],
    ['another site without its scheme', 'other.example/groups/12'],
    ['another site inside a text', 'Our page: https://other.example/groups/12'],
    ['a name in place of the number', '/event/7/register'],
    ['an end without a number', '/groups/team-'],
    ['an id at the very end', '/web#model=generic.group&id=42'],
    ['an unknown page', '/product/tamsel-5'],
    ['other letters', '/GROUPS/x-5'],
    ['a text', 'hello'],
    ['nothing', ''],
  ])('for %s', (_, link) => expect(opened(link)).toBeUndefined());
});
