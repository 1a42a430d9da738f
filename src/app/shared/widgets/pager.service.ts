import { Service } from '@angular/core';

/** One page of a long list. */
export interface Pager {
  /** Counted from 1. */
  readonly currentPage: number;
  readonly totalPages: number;
  /** The positions of the page's first and last entry in the whole list. */
  readonly startIndex: number;
  readonly endIndex: number;
  /** The page numbers to offer; none when everything is on one page. */
  readonly pages: readonly number[];
}

export interface PagerSize {
  /** How many entries a page has. */
  readonly pageSize?: number;
  /** How many page numbers are offered. */
  readonly mostLinks?: number;
}

@Service()
export class PagerService {
  /** Returns one page of a list. If the list has fewer pages, this is the last one. */
  getPager(totalItems: number, page = 1, { pageSize = 10, mostLinks = 5 }: PagerSize = {}): Pager {
    const totalPages = Math.ceil(totalItems / pageSize);
    const currentPage = Math.max(1, Math.min(page, totalPages));
    const startIndex = (currentPage - 1) * pageSize;
    const endIndex = Math.min(startIndex + pageSize, totalItems) - 1;

    const links = totalPages > 1 ? Math.min(totalPages, mostLinks) : 0;
    const firstLink = Math.max(1, Math.min(currentPage - Math.floor(mostLinks / 2), totalPages - links + 1));
    const pages = Array.from({ length: links }, (_, position) => firstLink + position);
    return { currentPage, totalPages, startIndex, endIndex, pages };
  }

  /** Returns the part of a list that stands on a page. */
  pageOf<T>(list: readonly T[], page: number, pageSize: number): readonly T[] {
    const { startIndex, endIndex } = this.getPager(list.length, page, { pageSize });
    return list.slice(startIndex, endIndex + 1);
  }
}
