/** Stops the page from scrolling behind an overlay, and lets it scroll again. */
export function toggleScrolling(enabled: boolean): void {
  document.body.classList.toggle('modal-open', !enabled);
  document.querySelector('app-root')?.classList.toggle('modal-open-mobile', !enabled);
}

/** Hides the frame around the page, including the parts of it that are loaded later. */
export function hideHeaderFooterForPrint(): void {
  document.body.classList.add('page-alone');
}

export function showHeaderFooterPostPrint(): void {
  document.body.classList.remove('page-alone');
}

/** Moves the mark of the selected tab within the container's tab group. */
export function highlightSelectedMatTab(
  containerId: string,
  previousIndex: number | null | undefined,
  newIndex: number,
): void {
  const labels = document.getElementById(containerId)?.querySelectorAll('[role="tab"]');
  if (typeof previousIndex === 'number') labels?.[previousIndex]?.classList.remove('tab-selected');
  labels?.[newIndex]?.classList.add('tab-selected');
}

/** Returns an address without its query and fragment. */
export const pathOf = (address: string): string => address.split(/[?#]/)[0];

/** Returns whether the visitor comes from a page about fleets. */
export function isReferrerFleet(): boolean {
  return document.referrer.includes('/fleet/') || document.referrer.endsWith('/fleet');
}

export function isIOS(): boolean {
  return ['iPhone', 'iPad', 'iPod'].includes(navigator.platform);
}
