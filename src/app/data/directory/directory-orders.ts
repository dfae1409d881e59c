/*
 * Lists the ways to sort each kind of directory. A list matches the chosen orders by value and
 * joins their sort fields in the sequence of its table, so a value must be unique within a table
 * and the position of an entry decides its precedence.
 */
import type { DirectoryOrder } from './directory-list';

const order = (value: number, name: string, orderby: string): DirectoryOrder => ({ value, name, orderby });
const byName = [order(9, 'SOCIAL_ORDERBY_LABEL_NAMEAZ', 'name'), order(10, 'SOCIAL_ORDERBY_LABEL_NAMEZA', 'name_desc')];
/** Orders of businesses, groups, organizations and professionals. */
export const directoryOrders = [
  order(5, 'SOCIAL_ORDERBY_LABEL_MORELIKED', 'likes_desc,dislikes'),
  order(6, 'SOCIAL_ORDERBY_LABEL_LESSLIKED', 'likes,dislikes_desc'),
  order(7, 'SOCIAL_ORDERBY_LABEL_MORESEEN', 'views_desc'),
  order(8, 'SOCIAL_ORDERBY_LABEL_LESSSEEN', 'views'),
  ...byName,
];

/**
 * Values 1 to 4 come before the shared 5 to 10, so price and date outrank likes, views and name.
 */
export const serviceOrders = [
  order(1, 'SERVICES_ORDERBY_LABEL_HIGHERPRICE', 'list_price_desc'),
  order(2, 'SERVICES_ORDERBY_LABEL_LOWERPRICE', 'list_price'),
  order(3, 'SOCIAL_ORDERBY_LABEL_MORERECENT', 'date_published_desc'),
  order(4, 'SOCIAL_ORDERBY_LABEL_LESSRECENT', 'date_published'),
  ...directoryOrders,
];

/**
 * Values hold only within their own table: 5 sorts by views here, but by likes in directoryOrders.
 */
export const communityOrders = [
  order(1, 'SOCIAL_ORDERBY_LABEL_MORERECENT', 'date_published_desc'),
  order(2, 'SOCIAL_ORDERBY_LABEL_LESSRECENT', 'date_published'),
  order(3, 'SOCIAL_ORDERBY_LABEL_MOREFOLLOWERS', 'follow_me_count_desc'),
  order(4, 'SOCIAL_ORDERBY_LABEL_LESSFOLLOWERS', 'follow_me_count'),
  order(5, 'SOCIAL_ORDERBY_LABEL_MORESEEN', 'views_desc'),
  order(6, 'SOCIAL_ORDERBY_LABEL_LESSSEEN', 'views'),
  ...byName,
];
