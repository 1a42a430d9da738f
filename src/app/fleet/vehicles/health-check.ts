import { DestroyRef, inject, Injectable, signal } from '@angular/core';
import type { Checklist } from '../../core/records/checklist';
import type { Vehicle } from '../../core/records/vehicle';
import { JobService } from '../../core/jobs/job.service';
import { answerOf } from '../../core/requests/reply-of';
import { healthOf, KnownHealth, NO_HEALTH } from './records/vehicle-health';

/** Finds out how healthy the vehicles of a fleet are: each of them once, and again when it has changed hands. */
@Injectable()
export class HealthCheck {
  private readonly jobService = inject(JobService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly found = signal<KnownHealth>(new Map());
  /** Also those of which nothing was heard: they have another turn once all others had theirs. */
  private readonly asked = new Set<number>();
  private readonly outdated = new Set<number>();
  private isUnderWay = false;

  readonly known = this.found.asReadonly();

  /**
   * Asks about one list of ids after the other, so that a large fleet makes many small requests. The lists may change
   * meanwhile. Answers false when it got no answer; the next check goes on behind that.
   */
  async check(lists: () => readonly (readonly number[])[]): Promise<boolean> {
    if (this.isUnderWay) return true;
    this.isUnderWay = true;
    let isAnswered = true;
    for (let ids = this.next(lists()); ids && isAnswered; ids = this.next(lists()))
      isAnswered = await this.ask(ids);
    this.isUnderWay = false;
    return isAnswered;
  }

  /** Has the next check ask about these again. What is known of them stays until then. */
  renew(vehicles: readonly Vehicle[]): void {
    for (const { id = 0 } of vehicles) {
      this.outdated.add(id);
      this.asked.delete(id);
    }
  }

  private next(lists: readonly (readonly number[])[]): readonly number[] | null {
    if (this.destroyRef.destroyed) return null;
    for (const list of lists) {
      const isDue = (id: number) => !this.found().has(id) || this.outdated.has(id);
      const ids = list.filter((id) => isDue(id) && !this.asked.has(id));
      if (ids.length > 0) return ids;
    }
    this.asked.clear();
    return null;
  }

  private async ask(vehicleIds: readonly number[]): Promise<boolean> {
    for (const id of vehicleIds) this.asked.add(id);
    const reply = await answerOf(this.jobService.getLatestChecklist({ vehicleIds }, 'vehicle-manager'));
    if (reply?.checklists) this.takeIn(reply.checklists, vehicleIds);
    return !!reply;
  }

  private takeIn(checklists: readonly (Checklist | undefined)[], vehicleIds: readonly number[]): void {
    const known = new Map(this.found());
    for (const checklist of checklists)
      if (checklist) known.set(checklist.vehicleId ?? 0, healthOf(checklist));
    for (const id of vehicleIds) {
      this.outdated.delete(id);
      // Nobody has inspected it.
      if (!known.has(id)) known.set(id, NO_HEALTH);
    }
    this.found.set(known);
  }
}
