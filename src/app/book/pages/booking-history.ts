import { DestroyRef, inject, Injectable, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Params, Router } from '@angular/router';
import { skip } from 'rxjs';
import { notesOfPage } from '../../core/utilities/history-notes';
import type { StepName } from '../steps/step-names';

/**
 * The open step in the browser's history: the fragment of the address names it. So the browser's buttons work, and
 * after a reload the same step opens.
 */
@Injectable()
export class BookingHistory {
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly destroyRef = inject(DestroyRef);

  private readonly ownAddress = addressOf(this.route);
  private readonly current = signal(this.route.snapshot.fragment);
  /**
   * The fragment of the address. After a press on one of the browser's buttons, it changes only once the open step can be
   * left.
   */
  readonly fragment = this.current.asReadonly();
  /** The page's position in the history. It grows by one with each step that opens. */
  private position = positionInHistory();

  /**
   * Follows the address. `leaveFor` returns whether one of the browser's buttons may open another step, and `isOver`
   * whether that step belongs to a booking that was made before. "Back" then leads to the page before all steps.
   */
  follow(
    leaveFor: (fragment: string | null) => true | Promise<boolean>,
    isOver: (fragment: string | null) => boolean,
  ): void {
    const show = async (fragment: string | null) => {
      const former = this.position;
      this.position = positionInHistory();
      const isByBrowser = this.router.currentNavigation()?.trigger === 'popstate';
      if (isByBrowser && this.position < former && isOver(fragment)) return history.go(-1 - this.position);
      const answer = isByBrowser ? leaveFor(fragment) : true;
      if (answer !== true) {
        const open = this.fragment();
        const mayLeave = await answer;
        if (this.destroyRef.destroyed || this.fragment() !== open) return;
        if (!mayLeave) return history.go(former - this.position);
      }
      this.current.set(fragment);
    };
    this.route.fragment
      .pipe(skip(1), takeUntilDestroyed(this.destroyRef))
      .subscribe((fragment) => void show(fragment));
  }

  open(step: StepName, replaceUrl: boolean): void {
    const state = { position: this.position + (replaceUrl ? 0 : 1) };
    void this.router.navigate([], { ...this.ownAddress, fragment: step, replaceUrl, state });
  }

  /** Returns the address of this page, for a link that leads back here. */
  address(): string {
    return this.router.createUrlTree([], this.ownAddress).toString();
  }
}

const positionInHistory = () => notesOfPage<{ readonly position: number }>().position ?? 0;

/**
 * Leaves out the parameters of the link, which have been read already. Only the guards for landing pages need these two
 * again after a reload.
 */
function addressOf(route: ActivatedRoute) {
  const { productId, passThrough } = route.snapshot.queryParams;
  return { relativeTo: route, queryParams: { productId, passThrough } as Params };
}
