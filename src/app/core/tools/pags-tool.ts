import { ArrayTool } from './array-tool';

/** The page of a directory list to ask for next, from 1, and whether there is one. */
export interface PageOfPager {
  page: number;
  hasMoreData: boolean;
}

/** Steps through the ordered ids of a list's records, and through the pages of a directory list. */
export class PagsTool {
  static getListofPages(records: readonly unknown[]): number[] {
    return ArrayTool.getListofAtt(records, 'id') as number[];
  }

  /** The first id when the current one isn't in the list; null after the last. */
  static getNextId(ids: readonly number[], current: number): number | null {
    return idAt(ids, PagsTool.getNextIndex(ids, current));
  }

  static getBeforeId(ids: readonly number[], current: number): number | null {
    return idAt(ids, PagsTool.getBeforeIndex(ids, current));
  }

  static getNextIndex(ids: readonly number[], current: number): number | null {
    const next = ids.indexOf(current) + 1;
    return next < ids.length ? next : null;
  }

  static getBeforeIndex(ids: readonly number[], current: number): number | null {
    const index = ids.indexOf(current);
    return index > 0 ? index - 1 : null;
  }

  /** From 1; 0 when the id isn't in the list. */
  static getPositionList(ids: readonly number[], current: number): number {
    return ids.indexOf(current) + 1;
  }

  /** Page 0 means that nothing was loaded yet; `page_count` is what the server's last reply told. */
  static getPageOfPager(page: number, pager?: { page_count?: number | false } | null): PageOfPager {
    if (page === 0) return { page: 1, hasMoreData: true };
    const hasMoreData = page < (pager?.page_count || 0);
    return { page: hasMoreData ? page + 1 : page, hasMoreData };
  }
}

function idAt(ids: readonly number[], index: number | null): number | null {
  return index === null ? null : (ids[index] ?? null);
}
