import { inject, Injectable } from '@angular/core';
import { Changes } from '@core/server/changes';
import { OdooProvider } from '@core/server/odoo.provider';
import { LocalConfigProvider } from '@core/settings/local-config.provider';
import { SocialPictures } from '../social-pictures';
import {
  type Attachment,
  attachmentModel,
  type WallFeedParams,
  type WallFeedReply,
  type WallMessageReply,
  type WallPost,
} from './wall.models';

export type VoteType = 'like' | 'dislike';

export interface SocialVoteParams {
  object_id: number;
  object_model: string;
  type: VoteType;
}

/** A record's votes after one was given or taken back. */
export interface SocialVoteReply {
  likes: number;
  dislikes: number;
}

const POST = 'wall.news';
/** Class of a video frame inside a post. */
const VIDEO = 'media_iframe_video';

/** Votes on any record, what people do with posts, and the rewriting of the links in them. */
@Injectable({ providedIn: 'root' })
export class WallDataService {
  private readonly odoo = inject(OdooProvider);
  private readonly changes = inject(Changes);
  private readonly settings = inject(LocalConfigProvider);
  private readonly pictures = inject(SocialPictures);

  /** The same vote again takes it back, the other one replaces it. */
  setVotes(objectId: number, type: VoteType, model: string): Promise<SocialVoteReply> {
    const vote: SocialVoteParams = { object_id: objectId, object_model: model, type };
    return this.odoo.sendRequest('/votes/set_vote/', vote);
  }

  /** A post as it is now; none where it is gone. */
  async getPost(id: number): Promise<WallPost | undefined> {
    const params: WallFeedParams = { page: 1, news: 'news', wall_id: false, extra_domain: [['id', '=', id]] };
    return (await this.odoo.sendRequest<WallFeedReply>('/app/wall', params)).news[0];
  }

  sentComment(postId: number, text: string): Promise<WallMessageReply> {
    const comment = { csrf_token: '', res_id: postId, res_model: POST, message: text };
    return this.odoo.sendRequest('/website_mail/post/json', comment);
  }

  /** Answers a comment. */
  sentSubComment(parentId: number, postId: number, text: string): Promise<WallMessageReply> {
    const answer = { parent_id: parentId, res_id: postId, res_model: POST, message: text };
    return this.odoo.sendRequest('/website_mail/post/json', answer);
  }

  /** Uploads a picture, given as bare Base64 text; the new attachment's id. */
  sentImage(upload: string, filename: string): Promise<number> {
    return this.odoo.sendRequest('/website_wall/wall/app/attachment/add', { upload, filename });
  }

  getImagendata(ids: readonly number[]): Promise<Attachment[]> {
    return this.odoo.call('ir.attachment', 'read', [ids, attachmentModel], {});
  }

  publish(content: string | null, attachments: readonly Attachment[]): Promise<unknown> {
    return this.change('/website_wall/wall/post', { content, attachments });
  }

  /** The server only switches: a post that was private already, as after a lost answer, would be public again. */
  async setPrivate(postId: number): Promise<unknown> {
    const post = { id: postId, object: POST };
    const isPublic = await this.change('/website/publish', post, postId);
    return isPublic === true ? this.change('/website/publish', post, postId) : isPublic;
  }

  setDelete(postId: number): Promise<unknown> {
    return this.change('/website_wall/wall/remove', { id: postId }, postId);
  }

  setHide(postId: number): Promise<unknown> {
    return this.change('/website_wall/wall/hide', { id: postId }, postId);
  }

  setToggleFollow(postId: number): Promise<unknown> {
    return this.change('/website_wall/wall/news/toggle_follow', { id: postId }, postId);
  }

  /** Reports a post. */
  setComments(postId: number, reasonIds: readonly number[], comment: string): Promise<unknown> {
    const report = { news_id: postId, comment, reason_ids: reasonIds };
    return this.change('/website_wall/wall/denounce', report, postId);
  }

  /** Puts a record on the signed-in user's own wall. */
  shares(recordId: number, model: string): Promise<unknown> {
    return this.change('/website_wall/share/wall', { comment: '', res_id: recordId, res_model: model });
  }

  getAutorUrl48x48(partnerId: number | false | undefined): string {
    return this.pictures.address('res.partner', partnerId);
  }

  /** @public For a post outside `<app-html-view>`: makes its addresses absolute, since the pages don't come from the server. */
  remplaseServerLink(html: string | false | null | undefined): string {
    if (!html) return '';
    const server = this.settings.getServer();
    const absolute = html.replace(/="\/\//g, '="https://').replace(/href="\//gi, () => `href="${server}/`);
    return html.includes(VIDEO) ? absolute : absolute.replace(/src="\//gi, () => `src="${server}/`);
  }

  /** @public The same for its links: they become elements named "weblink", which the app opens itself. */
  remplaseLinkByFuncion(html: string | false | null | undefined): string {
    return (html || '').replace(/<a(?=[\s>])/gi, '<div name="weblink"').replace(/<\/a>/gi, '</div>');
  }

  /** The wall reads again what it shows of these posts, also where no answer came. */
  private change(path: string, params: object, ...postIds: number[]): Promise<unknown> {
    return this.odoo.sendRequest(path, params).finally(() => this.changes.tell(POST, ...postIds));
  }
}
