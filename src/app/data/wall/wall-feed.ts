import type { OdooProvider } from '@core/server/odoo.provider';
import type { Domain } from '@core/server/types';
import { change, noteRead, readAt } from '../live-record';
import type { WallFeedParams, WallFeedReply, WallPost } from './wall.models';
import { type ListPage, PagedList } from '../paged-list';

/**
 * The posts of the wall, or of one that is narrowed by a domain. A post stays the same record as long as it is held,
 * since other screens show it too.
 */
export class WallFeed extends PagedList<WallPost> {
  /** Which posts to read; all without one. */
  domain: Domain = [];

  constructor(private readonly odoo: Pick<OdooProvider, 'sendRequest'>) {
    super();
  }

  protected async read(page: number): Promise<ListPage<WallPost>> {
    const params: WallFeedParams = { page, news: 'news', wall_id: false };
    if (this.domain.length) params.extra_domain = this.domain;
    const { news, pager } = await this.odoo.sendRequest<WallFeedReply>('/app/wall', params);
    if (!Array.isArray(news)) throw new Error('The wall came without posts.');
    return { items: news, pager };
  }

  protected override renewed(held: WallPost, fresh: WallPost): WallPost {
    noteRead(held, readAt(fresh));
    change(held, fresh);
    return held;
  }
}
