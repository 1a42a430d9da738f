import { DestroyRef, inject, Injectable, signal } from '@angular/core';
import type { Checklist } from '../../core/records/checklist';
import type { Vehicle } from '../../core/records/vehicle';
import { JobService } from '../../core/jobs/job.service';
import { answerOf } from '../../core/requests/reply-of';
import { healthOf, KnownHealth, NO_HEALTH } from './records/vehicle-health';

/**
 * Loads the health of a fleet's vehicles. It asks about each vehicle once, and again after the vehicle has moved to
 * another employee or hub.
 */
@Injectable()
export class HealthCheck {
  private readonly jobService = inject(JobService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly found = signal<KnownHealth>(new Map());
  /**
   * The ids of vehicles that the backend was asked about, including those without an answer. They are asked about again
   * once all others have had their turn.
   */
  private readonly asked = new Set<number>();
  private readonly outdated = new Set<number>();
  private isUnderWay = false;

  readonly known = this.found.asReadonly();

  /**
   * Asks the backend about one list of ids after the other, which gives a large fleet many small requests. The lists
   * may change in the meantime. Returns false if a request failed. The next check then continues after that one.
   */
  async check(lists: () => readonly (readonly number[])[]): Promise<boolean> {
    if (this.isUnderWay) return true;
    this.isUnderWay = true;
    let isAnswered = true;
    // When only those without an answer are missing, it is their turn again.
    let ids = this.next(lists()) ?? this.next(lists());
    for (; ids && isAnswered; ids = this.next(lists())) isAnswered = await this.ask(ids);
    this.isUnderWay = false;
    return isAnswered;
  }

  /** Makes the next check ask about these vehicles again. Until then the known result stays. */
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
    if (reply?.checklists) this.addResults(reply.checklists, vehicleIds);
    return !!reply;
  }

  private addResults(checklists: readonly (Checklist | undefined)[], vehicleIds: readonly number[]): void {
    const known = new Map(this.found());
    for (const checklist of checklists)
      if (checklist) known.set(checklist.vehicleId ?? 0, healthOf(checklist));
    for (const id of vehicleIds) {
      this.outdated.delete(id);
      // This vehicle has never been inspected.
      if (!known.has(id)) known.set(id, NO_HEALTH);
    }
    this.found.set(known);
  }
}
