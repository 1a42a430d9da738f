/*
 * Checks the page arithmetic at its edges: an empty list, a single page, a last page that is not
 * full, and a page number beyond the end.
 */
import { PagerService } from './pager.service';

it.each([
  [0, 1, { currentPage: 1, totalPages: 0, startIndex: 0, endIndex: -1, pages: [] }],
  [10, 1, { currentPage: 1, totalPages: 1, startIndex: 0, endIndex: 9, pages: [] }],
  [23, 3, { currentPage: 3, totalPages: 3, startIndex: 20, endIndex: 22, pages: [1, 2, 3] }],
  [95, 6, { currentPage: 6, totalPages: 10, startIndex: 50, endIndex: 59, pages: [4, 5, 6, 7, 8] }],
  [95, 10, { currentPage: 10, totalPages: 10, startIndex: 90, endIndex: 94, pages: [6, 7, 8, 9, 10] }],
])('divides %i entries and shows page %i', (totalItems, page, pager) => {
  expect(new PagerService().getPager(totalItems, page)).toEqual(pager);
});

it('shows the last page if the list has become shorter than the open page', () => {
  // Five entries make three pages of two, so page 7 becomes page 3, which holds only the entry at
  // position 4.
  expect(new PagerService().pageOf([1, 2, 3, 4, 5], 7, 2)).toEqual([5]);
  expect(new PagerService().pageOf([], 7, 2)).toEqual([]);
});
