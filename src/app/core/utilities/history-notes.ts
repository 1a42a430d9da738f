/**
 * What a page notes lies with it in the browser's history. So it is there again after a reload, and for whoever comes
 * back to the page.
 */
export const notesOfPage = <Notes extends object>(): Partial<Notes> =>
  (history.state ?? {}) as Partial<Notes>;

export function noteWithPage(notes: object): void {
  history.replaceState({ ...(history.state as object | null), ...notes }, '');
}
