import { inject, Service } from '@angular/core';
import { SETTINGS } from '../../core/settings';

/** Prints a part of a page in a window of its own, under the logo. */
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
      printWindow.print();
      printWindow.close();
    } finally {
      this.printing = false;
    }
  }
}

/** Answers the logo, which may still be loading. */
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

/** Checks repeatedly, since a window that its reader closes fires no event. */
async function until(condition: () => boolean, longest: number): Promise<void> {
  const end = Date.now() + longest;
  while (!condition() && Date.now() < end) await new Promise((resolve) => setTimeout(resolve, 100));
}
