import { inject, Service } from '@angular/core';
import { CanActivateFn, RedirectCommand, Router } from '@angular/router';
import { LinkVehicleService } from '../../book/steps/vehicle/link-vehicle.service';
import { JOB_REQUEST_STATUS, JOB_STATUS } from '../../core/constants/jobs';
import type { Visit } from '../../core/records/job';
import { isSameCar } from '../../core/records/same-car';
import type { Vehicle } from '../../core/records/vehicle';
import { answerOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { UserService } from '../../core/user/user.service';
import { timestampFromDate } from '../../core/utilities/dates';
import { withPatience } from '../../platform/patience';

const COMPONENT = 'riviva-guard';
const FIVE_DAYS = 432_000_000;

/**
 * Receives customers whom the car dealer sends with the VIN of their car. A customer with an appointment or a recent
 * request gets its page, and everybody else the dealer's landing page.
 */
export const rivivaGuard: CanActivateFn = async ({ queryParamMap }) => {
  const reception = inject(Reception);
  const router = inject(Router);
  const page = await reception.receive(queryParamMap.get('vin'));
  return page === null || new RedirectCommand(router.parseUrl(page), { replaceUrl: true });
};

@Service()
class Reception {
  private readonly authService = inject(AuthService);
  private readonly userService = inject(UserService);
  private readonly linkVehicle = inject(LinkVehicleService);

  /** The VIN that the last link named. */
  private vin = '';

  async receive(vin: string | null): Promise<string | null> {
    this.vin = vin || this.vin;
    if (this.vin) await withPatience(this.linkVehicle.choose(this.findVehicle()));
    // Nobody may book the same car again only because the backend is slow.
    return this.authService.loggedIn() ? this.pageOfVisit() : null;
  }

  /** Finds the car. If a customer's garage doesn't have it yet, it is added there. */
  private async findVehicle(): Promise<Vehicle | undefined> {
    await this.userService.settled();
    return this.authService.loggedIn()
      ? this.linkVehicle.ownVehicle(this.vin, COMPONENT)
      : this.linkVehicle.visitorsVehicle({ vin: this.vin }, COMPONENT);
  }

  private async pageOfVisit(): Promise<string | null> {
    const { SCHEDULED, ENROUTE, WORKING, COMPLETE, NEW } = JOB_STATUS;
    const statuses = [NEW, SCHEDULED, ENROUTE, WORKING, COMPLETE];
    // If a request fails, the customer still gets a page.
    const [found, foundJobs] = await Promise.all([
      answerOf(this.userService.findJobRequests({}, COMPONENT)),
      answerOf(this.userService.getAllJobs({ statuses }, COMPONENT)),
    ]);
    const request = this.firstOfCar(found?.jobRequests);
    const job = this.firstOfCar(foundJobs?.jobs);
    if (request?.status === JOB_REQUEST_STATUS.NEW) return '/appointments';
    if (this.isRecent(request?.createDate)) return '/quotes';
    const isUnderWay = [SCHEDULED, ENROUTE, WORKING].some((status) => status === job?.status);
    const isJustDone = job?.status === COMPLETE && this.isRecent(job.startDate);
    return isUnderWay || isJustDone ? '/appointments' : null;
  }

  private firstOfCar<One extends Visit>(visits: readonly One[] = []): One | undefined {
    return visits.find(({ vehicleVin }) => !this.vin || isSameCar({ vin: vehicleVin }, { vin: this.vin }));
  }

  private isRecent(date?: string): boolean {
    return !!date && Date.now() - timestampFromDate(date) < FIVE_DAYS;
  }
}
