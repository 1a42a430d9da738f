import { inject, Service } from '@angular/core';
import { SETTINGS } from '../../platform/settings';

/**
 * In milliseconds. Some phones report that they have printed while their print dialog is still opening. No reader
 * closes a dialog so soon.
 */
const SHORTEST_DIALOG = 1_000;

/**
 * Prints a part of a page in a window of its own, under the logo. The window closes after printing. If the browser
 * doesn't report when that is, the reader has to close the window.
 */
@Service()
export class PrintService {
  private readonly settings = inject(SETTINGS);
  private printing = false;

  /** Does nothing in the phone app, which can't print. Elements with the class "hide-on-print" are left out. */
  async print(element: Element): Promise<void> {
    if (this.printing || this.settings.app) return;
    const printWindow = window.open('', 'Vidadi', 'toolbar=0,status=0');
    if (!printWindow) return;

    this.printing = true;
    try {
      const logo = fill(printWindow.document, element);
      printWindow.focus();
      await until(() => logo.complete || printWindow.closed, 5_000);
      await until(() => printWindow.closed, 1_000);
      if (printWindow.closed) return;
      // This window may stay open, so the next report needs another one.
      printWindow.name = '';
      closeOncePrinted(printWindow);
      printWindow.print();
    } finally {
      this.printing = false;
    }
  }
}

function closeOncePrinted(printWindow: Window): void {
  const start = Date.now();
  const close = () => {
    // Some browsers still show their print dialog at this moment, and would not close the window.
    if (Date.now() - start >= SHORTEST_DIALOG) setTimeout(() => printWindow.close(), 100);
  };
  printWindow.addEventListener('afterprint', close, { once: true });
}

/** Copies the element and the styles into the window. Returns the logo, which may still be loading. */
function fill(page: Document, element: Element): HTMLImageElement {
  const base = page.createElement('base');
  base.href = document.baseURI;
  const styles = document.querySelectorAll('style, link[rel="stylesheet"]');
  page.head.replaceChildren(base, ...Array.from(styles, (style) => style.cloneNode(true)));
  page.title = document.title;

  const logo = page.createElement('img');
  logo.alt = 'Vidadi';
  logo.width = 200;
  logo.style.cssText = 'display: block; margin: 0 auto 24px';
  logo.src = 'images/vidadi-logo-horizontal.svg';

  page.body.replaceChildren(logo, element.cloneNode(true));
  for (const hidden of page.body.querySelectorAll('.hide-on-print')) hidden.remove();
  return logo;
}

/**
 * Waits until the condition is true, or until the time is over. It checks repeatedly, since the browser doesn't report
 * that a reader has closed a window.
 */
async function until(condition: () => boolean, longest: number): Promise<void> {
  const end = Date.now() + longest;
  while (!condition() && Date.now() < end) await new Promise((resolve) => setTimeout(resolve, 100));
}
