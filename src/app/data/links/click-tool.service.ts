import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { scoped } from '@core/navigation/scope';
import { CommunityDataService } from '../directory/community-data.service';
import { ownLink } from './own-link';

const WALL = '/app/wall/wall-list';

/** What a link says, and the screen that shows the record; the first that fits counts. */
const SCREENS: readonly (readonly [fragments: readonly string[], screen: string])[] = [
  [['/groups/'], '/app/groups/group-view/'],
  [['/services/'], '/app/services/service-view/'],
  [['/genericgroups/', '=generic.group'], '/app/genericgroups/genericgroup-view/'],
  [['/professionals/'], '/app/professionals/professional-view/'],
  [['/wall/news/'], WALL],
  [['web#model=sale.order'], '/app/sales/quotation-view/'],
  [['web#model=network.order'], '/app/network-orders/network-order-view/'],
  [['/quote/-'], '/app/my-account/my-quotes-view/'],
  [['/my/orders/-'], '/app/my-account/my-orders-view/'],
  [['/my/invoices'], '/app/my-account/my-invoices-view/'],
  [['/business/club', '/business/organization'], '/app/organizations/organization-view/'],
  [['/business/group'], '/app/groups/group-view/'],
  [['/members'], '/app/professionals/professional-view/'],
  [['/business/company', '/business/business'], '/app/business/business-view/'],
  [['/event/'], '/app/my-events/my-event-view/'],
  [['/partners/'], 'partner'],
];

/** Opens the screen of the record that a page of the server shows. */
@Injectable({ providedIn: 'root' })
export class ClickToolService {
  private readonly router = inject(Router);
  private readonly community = inject(CommunityDataService);

  /** Takes any link or scanned text; what names no record of the server does nothing. */
  openServerLink(text: string | false | null | undefined): void {
    const link = ownLink(text || '');
    const id = this.resolveId(link);
    if (/^\d/.test(id)) this.resolveModel(link, id);
  }

  /** The part of a link that begins with the record's number: "12" of "/groups/my-group-12". */
  resolveId(link: string): string {
    const start = link.includes('-') ? link.lastIndexOf('-') : link.lastIndexOf('/');
    if (start > 0) return link.slice(start + 1);
    return /id=([^&]*)&/.exec(link)?.[1] ?? '';
  }

  /** `link` is one that `resolveId` has read. */
  resolveModel(link: string, id: string): void {
    const screen = id && SCREENS.find(([fragments]) => fragments.some((fragment) => link.includes(fragment)))?.[1];
    const record = Number.parseInt(id, 10);
    if (!screen || Number.isNaN(record)) return;
    if (screen === 'partner') void this.community.onSelect_Partner(record);
    else if (screen === WALL) void this.router.navigateByUrl(scoped(screen, { specific: record }));
    else void this.router.navigateByUrl(screen + record);
  }
}
