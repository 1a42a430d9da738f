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

const PAGE_SIZE = 10;
const MOST_LINKS = 5;

@Service()
export class PagerService {
  getPager(totalItems: number, page = 1): Pager {
    const totalPages = Math.ceil(totalItems / PAGE_SIZE);
    const currentPage = Math.max(1, Math.min(page, totalPages));
    const startIndex = (currentPage - 1) * PAGE_SIZE;
    const endIndex = Math.min(startIndex + PAGE_SIZE, totalItems) - 1;

    const links = totalPages > 1 ? Math.min(totalPages, MOST_LINKS) : 0;
    const firstLink = Math.max(1, Math.min(currentPage - Math.floor(MOST_LINKS / 2), totalPages - links + 1));
    const pages = Array.from({ length: links }, (_, position) => firstLink + position);
    return { currentPage, totalPages, startIndex, endIndex, pages };
  }
}
