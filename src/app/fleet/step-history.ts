import { inject, Injectable } from '@angular/core';
import { ActivatedRoute, NavigationEnd, NavigationSkipped, Params, Router } from '@angular/router';
import { filter, firstValueFrom } from 'rxjs';

interface Entry {
  /** The number of entries that belong to steps, up to this one. */
  readonly steps?: number;
  /** The number of entries that belong to dialogs. The entry of a closed dialog is replaced by whatever opens next. */
  readonly dialogs?: number;
}

const currentEntry = () => (history.state ?? {}) as Entry;

/** Opens the steps of a page through the fragment of the address, so that the browser's buttons move between them. */
@Injectable()
export class StepHistory {
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);

  async open(fragment: string, replaceUrl = false, queryParams: Params = {}): Promise<void> {
    const { steps = 0, dialogs = 0, ...notes } = currentEntry();
    // If the page is reloaded before it writes its notes again, they would otherwise be lost.
    const kept = replaceUrl ? notes : {};
    const state: Entry = { ...kept, steps: steps + (dialogs || (replaceUrl ? 0 : 1)) };
    await this.router.navigate([], { relativeTo: this.route, fragment, replaceUrl, queryParams, state });
  }

  /** Goes back to where the first step was opened, so that "Back" no longer leads to any of them. */
  async leave(): Promise<void> {
    const { steps = 0, dialogs = 0 } = currentEntry();
    // The browser keeps only the latest entries.
    const distance = Math.min(steps + dialogs, history.length - 1);
    if (steps === 0 || distance === 0) return;
    const isThere = (event: unknown) => event instanceof NavigationEnd || event instanceof NavigationSkipped;
    const arrival = firstValueFrom(this.router.events.pipe(filter(isThere)));
    history.go(-distance);
    await arrival;
  }
}
