import { inject } from '@angular/core';
import { Meta, Title } from '@angular/platform-browser';

/** Sets the title of the page, and describes it to search engines and to sites that show a preview of it. */
export function describePage(title: string, description?: string, robots?: string): void {
  const meta = inject(Meta);
  inject(Title).setTitle(title);
  meta.updateTag({ property: 'og:title', content: title });
  if (description) {
    meta.updateTag({ name: 'description', content: description });
    meta.updateTag({ property: 'og:description', content: description });
  }
  if (robots) meta.updateTag({ name: 'robots', content: robots });
}
