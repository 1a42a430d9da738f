/** Employees on a page, in both layouts. */
export const PAGE_SIZE = 25;
