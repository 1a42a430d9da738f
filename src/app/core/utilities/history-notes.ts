/**
 * Returns the notes that a page has stored in its entry of the browser's history. They are still there after a reload,
 * and when the user comes back to the page.
 */
export const notesOfPage = <Notes extends object>(): Partial<Notes> =>
  (history.state ?? {}) as Partial<Notes>;

export function noteWithPage(notes: object): void {
  history.replaceState({ ...(history.state as object | null), ...notes }, '');
}
