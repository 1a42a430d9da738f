import { inject, Service } from '@angular/core';
import { CanActivateFn, RedirectCommand, Router } from '@angular/router';
import { first, firstValueFrom, timeout } from 'rxjs';
import { JobRequestService } from '../../book/job-request.service';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { JOB_REQUEST_STATUS, JOB_STATUS } from '../../core/constants/status-tables';
import { AuthService } from '../../core/session/auth.service';
import { UserService } from '../../core/user/user.service';
import { UtilitiesService } from '../../core/utilities/utilities.service';

const component = 'riviva-guard';
const FIVE_DAYS = 432_000_000;

/** What tells whether a job or a job request still matters to its customer. */
interface Visit {
  readonly status?: number;
  readonly vehicleVin?: string;
  readonly createDate?: string;
  readonly startDate?: string;
}

/**
 * Receives the customers whom the car dealer sends with the VIN of their car. Who has a visit under way gets
 * to it; everybody else goes on to the dealer's landing page.
 */
export const rivivaGuard: CanActivateFn = async ({ queryParamMap }) => {
  if (!inject(AuthService).loggedIn()) return true;
  const reception = inject(Reception);
  const router = inject(Router);
  const page = await reception.receive(queryParamMap.get('vin'));
  return page === null || new RedirectCommand(router.parseUrl(page), { replaceUrl: true });
};

@Service()
class Reception {
  private readonly userService = inject(UserService);
  private readonly utilitiesService = inject(UtilitiesService);
  private readonly jobRequestService = inject(JobRequestService);

  /** The car that the last link named. */
  private vin = '';

  async receive(vin: string | null): Promise<string | null> {
    this.vin = vin || this.vin;
    if (this.vin) await this.chooseVehicle().catch(this.utilitiesService.consoleLog);
    return this.pageOfVisit();
  }

  /** Puts the car into the cart, and into the customer's garage when it is not there yet. */
  private async chooseVehicle(): Promise<void> {
    const { vin } = this;
    const user = await firstValueFrom(
      this.userService.getUserData().pipe(first(this.utilitiesService.isNotEmpty), timeout(10_000)),
    );
    const owned = user.vehicles?.findLast((vehicle) => vehicle.vin === vin);
    if (owned) return this.jobRequestService.setVehicle(owned);

    const { responseCode, vehicle } = await firstValueFrom(
      this.userService.lookupVehicle({ vin }, component),
    );
    if (responseCode !== RESPONSE_CODE.SUCCESS || !vehicle) return;
    const added = await firstValueFrom(
      this.userService.addVehicle({ ...vehicle, userId: user.id }, component),
    );
    if (added.responseCode === RESPONSE_CODE.SUCCESS) this.jobRequestService.setVehicle(added.vehicle);
  }

  private async pageOfVisit(): Promise<string | null> {
    const { SCHEDULED, ENROUTE, WORKING, COMPLETE, NEW } = JOB_STATUS;
    const statuses = [NEW, SCHEDULED, ENROUTE, WORKING, COMPLETE];
    // A failed request must not keep the customer out.
    const [found, foundJobs] = await Promise.all([
      firstValueFrom(this.userService.findJobRequests({}, component)).catch(() => null),
      firstValueFrom(this.userService.getAllJobs({ statuses }, component)).catch(() => null),
    ]);
    const request = this.firstOfCar(found?.jobRequests);
    const job = this.firstOfCar(foundJobs?.jobs);
    if (request?.status === JOB_REQUEST_STATUS.NEW) return '/appointments';
    if (this.isRecent(request?.createDate)) return '/quotes';
    const isUnderWay = [SCHEDULED, ENROUTE, WORKING].some((status) => status === job?.status);
    const isJustDone = job?.status === COMPLETE && this.isRecent(job.startDate);
    return isUnderWay || isJustDone ? '/appointments' : null;
  }

  private firstOfCar(visits: readonly Visit[] = []): Visit | undefined {
    return visits.find(({ vehicleVin }) => !this.vin || vehicleVin === this.vin);
  }

  private isRecent(date?: string): boolean {
    return !!date && Date.now() - this.utilitiesService.timestampFromDate(date) < FIVE_DAYS;
  }
}
