import { inject, Service } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { filter, map, pairwise } from 'rxjs';
import { pathOf } from './page';

/** Knows whether somebody has pressed anything on the open page. Until then, whatever appears there does so by itself. */
@Service()
export class Presses {
  private anyOnPage = false;

  constructor() {
    document.addEventListener('click', () => (this.anyOnPage = true), { capture: true });
    inject(Router)
      .events.pipe(
        filter((event) => event instanceof NavigationEnd),
        map(({ urlAfterRedirects }) => pathOf(urlAfterRedirects)),
        pairwise(),
        filter(([former, present]) => former !== present),
      )
      .subscribe(() => (this.anyOnPage = false));
  }

  any(): boolean {
    return this.anyOnPage;
  }
}
