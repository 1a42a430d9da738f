import { inject, Injectable, signal } from '@angular/core';
import type { Checklist } from '../../core/records/checklist';
import { JobService } from '../../core/jobs/job.service';
import { answerOf } from '../../core/requests/reply-of';
import type { Minion } from '../fleet.service';
import { healthOf, KnownHealth, NO_HEALTH } from './records/vehicle-health';

/** Finds out how healthy the vehicles of a fleet are. Each of its checks answers false when it got no answer. */
@Injectable()
export class HealthCheck {
  private readonly jobService = inject(JobService);
  private readonly found = signal<KnownHealth>(new Map());
  /** Where in the list of employees the next one stands. */
  private position = 0;
  private isUnderWay = false;
  private hasNewList = false;

  readonly known = this.found.asReadonly();

  async checkAll(vehicleIds: readonly number[]): Promise<boolean> {
    if (vehicleIds.length === 0) return true;
    const reply = await answerOf(this.jobService.getLatestChecklist({ vehicleIds }, 'vehicle-manager'));
    if (!reply) return false;
    if (reply.checklists) this.takeIn(reply.checklists, vehicleIds);
    return true;
  }

  /**
   * Asks about one employee after the other, so that a large fleet makes many small requests. After a failure the next
   * check goes on behind it. A list that arrives meanwhile has its turn afterwards.
   */
  async checkEmployees(employeeAt: (position: number) => Minion | undefined): Promise<boolean> {
    this.hasNewList = true;
    if (this.isUnderWay) return true;
    this.isUnderWay = true;
    let isAnswered = true;
    while (isAnswered && this.hasNewList) {
      this.hasNewList = false;
      isAnswered = await this.checkRemaining(employeeAt);
    }
    this.isUnderWay = false;
    return isAnswered;
  }

  private async checkRemaining(employeeAt: (position: number) => Minion | undefined): Promise<boolean> {
    for (let employee = employeeAt(this.position); employee; employee = employeeAt(this.position)) {
      this.position++;
      const { id, vehicles = [] } = employee;
      const own = vehicles.filter(({ userId }) => userId === id);
      if (!(await this.checkAll(own.flatMap((vehicle) => vehicle.id ?? [])))) return false;
    }
    this.position = 0;
    return true;
  }

  private takeIn(checklists: readonly Checklist[], vehicleIds: readonly number[]): void {
    const known = new Map(this.found());
    for (const checklist of checklists) known.set(checklist.vehicleId ?? 0, healthOf(checklist));
    // Nobody has inspected these.
    for (const id of vehicleIds) if (!known.has(id)) known.set(id, NO_HEALTH);
    this.found.set(known);
  }
}
