/** The tab that was open when somebody left the page or loaded it anew. It lies with the page in the browser's history. */
export const tabLeftOpen = () => (history.state as { readonly tab?: number } | null)?.tab;

export function noteOpenTab(tab: number): void {
  history.replaceState({ ...(history.state as object | null), tab }, '');
}
