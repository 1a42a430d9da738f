import { inject, Service } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { JobService } from '../../core/jobs/job.service';
import type { Location } from '../../core/records/location';
import type { Quote } from '../../core/records/quote';
import type { BundledService, ServiceItem } from '../../core/records/service-item';
import type { Vehicle } from '../../core/records/vehicle';
import { replyOf } from '../../core/requests/reply-of';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { PromoCodes } from '../../core/user/promo-codes';
import { UserService } from '../../core/user/user.service';
import { isEmpty } from '../../core/utilities/emptiness';
import { consoleLog } from '../../platform/log';
import { withPatience } from '../../platform/patience';

const COMPONENT = 'BookingFlowPricingService';

/** What is priced: services for a vehicle, and the place if it is known. */
export interface PricedRequest {
  readonly vehicle: Vehicle;
  readonly services: readonly ServiceItem[];
  readonly location?: Location;
}

/** Asks the backend for prices: for the signed-in user, or as an estimate for a visitor. */
@Service()
export class BookingFlowPricingService {
  private readonly jobService = inject(JobService);
  private readonly userService = inject(UserService);
  private readonly promoCodes = inject(PromoCodes);
  private readonly eventTrackingService = inject(EventTrackingService);

  /** Returns the price, null if the backend has none for this combination, and undefined if it didn't answer. */
  async getPrice(
    { vehicle, services, location }: PricedRequest,
    promoCodes?: readonly string[],
    payerId?: number,
  ): Promise<Quote | null | undefined> {
    // The promo codes of this device have to reach the account of a customer who has just signed in.
    await withPatience(this.promoCodes.deliver());
    const { id: userId, zip, email, prospectId } = this.userService.getCurrentUserData();
    const body = {
      userId: userId || null,
      vehicleId: vehicle.id || null,
      zip: zip || null,
      serviceCodes: services.flatMap(({ serviceCode }) => serviceCode ?? []),
      promoCodes,
      locationId: location?.id || null,
      payerId,
      email: userId ? null : email,
      token: userId ? null : this.eventTrackingService.persistentKey,
      prospectId,
    };
    const price = userId
      ? this.jobService.getPrice(body, COMPONENT)
      : this.jobService.unauthenticatedEstimate(body);
    const reply = await replyOf(price);
    if (isPrice(reply)) return reply;
    consoleLog(`${reply.responseCode} : ${reply.message}`);
    const isAnswered = !!reply.responseCode && reply.responseCode !== RESPONSE_CODE.UNEXPECTED_ERROR;
    return isAnswered ? null : undefined;
  }

  /** Returns an estimate of a single service for a visitor, for instance of an add-on. */
  getUnauthedServicePrice(
    { vehicle, location }: Omit<PricedRequest, 'services'>,
    serviceCode: number | null,
    services: readonly (ServiceItem | BundledService)[],
  ): Promise<Partial<Quote>> {
    const { prospectId, zip, locationId } = this.userService.getCurrentUserData();
    return this.estimate({
      vehicleId: vehicle.id,
      prospectId,
      zip,
      locationId: location?.id ?? locationId,
      services,
      serviceCodes: serviceCode ? [serviceCode] : [],
    });
  }

  /** Returns the same for a service that the customer has configured. The service can have a place of its own. */
  getUnauthedServicePriceViaService(
    vehicleId: number | undefined,
    service: ServiceItem,
    locationId?: number,
  ): Promise<Partial<Quote>> {
    const { prospectId, zip } = this.userService.getCurrentUserData();
    const place = locationId ? { locationId } : { zip };
    return this.estimate({ vehicleId, prospectId, services: [service], ...place });
  }

  private estimate(body: Parameters<JobService['unauthenticatedEstimate']>[0]): Promise<Partial<Quote>> {
    const token = this.eventTrackingService.persistentKey;
    return replyOf(this.jobService.unauthenticatedEstimate({ ...body, token }));
  }
}

/** An empty total means that the backend could not calculate a price. */
function isPrice(reply: Partial<Quote>): reply is Quote {
  return reply.responseCode === RESPONSE_CODE.SUCCESS && !isEmpty(reply.details?.transactions?.[0]?.txnTotal);
}
