import type { OdooProvider } from '@core/server/odoo.provider';
import type { Domain } from '@core/server/types';
import { change, changeCount, noteRead, readAt } from '../live-record';
import { type ListPage, PagedList } from '../paged-list';
import type { WallFeedParams, WallFeedReply, WallPost } from './wall.models';

/**
 * The posts of the wall, or of one that is narrowed by a domain. A post stays the same record as long as it is held,
 * since other screens show it too.
 */
export class WallFeed extends PagedList<WallPost> {
  constructor(
    private readonly odoo: Pick<OdooProvider, 'sendRequest'>,
    /** Which posts to read: all without a term. */
    private readonly domain: () => Domain,
  ) {
    super('wall.news');
  }

  protected async readPage(page: number): Promise<ListPage<WallPost>> {
    const params: WallFeedParams = { page, news: 'news', wall_id: false };
    const domain = this.domain();
    if (domain.length) params.extra_domain = domain;
    const { news, pager } = await this.odoo.sendRequest<WallFeedReply>('/app/wall', params);
    if (!Array.isArray(news)) throw new Error('The wall came without posts.');
    return { items: news, pager };
  }

  /**
   * A post that is held stays the same, since its comments may be open. What the user does with it while the answer is
   * on its way is newer than the answer.
   */
  protected override renewal(): (fresh: WallPost) => WallPost {
    const before = new Map(this.records().map((post) => [post.id, { post, changes: changeCount(post) }]));
    return (fresh) => {
      const { post, changes } = before.get(fresh.id) ?? { post: fresh };
      if (changeCount(post) === changes) {
        noteRead(post, readAt(fresh));
        change(post, fresh);
      }
      return post;
    };
  }
}
