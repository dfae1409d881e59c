import type { Domain } from '@core/server/types';

/** What the wall's feed is asked for. */
export interface WallFeedParams {
  /** From 1. */
  page: number;
  news: 'news';
  wall_id: false;
  /** Narrows the feed; all posts when missing. */
  extra_domain?: Domain;
}

export interface WallFeedReply {
  pager: { page_count?: number };
  news: WallPost[];
}

/** A post with its pictures, votes and comments. Every screen that shows it holds the same record. */
export interface WallPost {
  id: number;
  /** HTML, as is the content. */
  title: string | false;
  content: string | false;
  /** In UTC. */
  date: string | false;
  /** The author's partner. */
  author_id: number;
  /** Paths on the server. */
  images_urls?: string[];
  likes: number;
  dislikes: number;
  im_like: boolean;
  im_dislike: boolean;
  messages?: WallComment[];
}

/** A comment, or an answer to one. */
export interface WallComment {
  id: number;
  author: { id?: number | false; name: string };
  /** HTML. */
  body: string;
  /** In UTC. */
  date: string;
  /** The answers. */
  children?: WallComment[];
}

/** A new comment as the server stored it. */
export interface WallMessageReply {
  id: number;
  /** The author's partner; where it's missing, `image_url` names it. */
  author_id?: number | false;
  author: string;
  body: string;
  date: string;
  image_url?: string;
}

/** A picture that was uploaded for a post. */
export interface Attachment {
  id: number;
  name: string;
  mimetype: string | false;
  checksum: string | false;
  url: string | false;
  type: string;
}

export const attachmentModel = ['name', 'mimetype', 'checksum', 'url', 'type'];
