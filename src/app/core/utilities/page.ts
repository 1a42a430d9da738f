const surroundings = ['header', 'footer', 'bannerContainer'];

/** Stops the page from scrolling behind an overlay, and lets it scroll again. */
export function toggleScrolling(enabled: boolean): void {
  document.body.classList.toggle('modal-open', !enabled);
  document.querySelector('app-root')?.classList.toggle('modal-open-mobile', !enabled);
}

export function hideHeaderFooterForPrint(): void {
  for (const id of surroundings) document.getElementById(id)?.classList.add('display-none');
  const page = document.getElementById('page-wrapper');
  page?.style.setProperty('min-height', 'calc(100vh)');
  page?.style.setProperty('padding-top', '0px');
}

export function showHeaderFooterPostPrint(): void {
  for (const id of surroundings) document.getElementById(id)?.classList.remove('display-none');
  document.getElementById('page-wrapper')?.removeAttribute('style');
}

/** Moves the mark of the selected tab between the labels of the tab group inside the container. */
export function highlightSelectedMatTab(
  containerId: string,
  previousIndex: number | null | undefined,
  newIndex: number,
): void {
  const labels = document.getElementById(containerId)?.querySelectorAll('[role="tab"]');
  if (typeof previousIndex === 'number') labels?.[previousIndex]?.classList.remove('tab-selected');
  labels?.[newIndex]?.classList.add('tab-selected');
}

/** Whether the visitor comes from a page about fleets. */
export function isReferrerFleet(): boolean {
  return document.referrer.includes('/fleet/') || document.referrer.endsWith('/fleet');
}

export function isIOS(): boolean {
  return ['iPhone', 'iPad', 'iPod'].includes(navigator.platform);
}
