import { inject, Service } from '@angular/core';
import type { ActivatedRouteSnapshot, CanActivateFn, Params, RouterStateSnapshot } from '@angular/router';
import type { Vehicle } from '../../core/records/vehicle';
import { AuthService } from '../../core/session/auth.service';
import { UserService } from '../../core/user/user.service';
import { UtilitiesService } from '../../core/utilities/utilities.service';
import { isEmpty } from '../../core/utilities/emptiness';
import { withPatience } from '../../platform/patience';
import { JobRequestService } from '../cart/job-request.service';
import { LinkVehicleService } from '../steps/vehicle/link-vehicle.service';
import { SCHEDULE_HINT } from '../steps/schedule/schedule-hint';

const COMPONENT = 'prepopulate-guard';

/**
 * Reads the parameters of a link before the booking opens. Such links come from campaigns, from partners' sites and
 * from the fleet dashboard. The booking opens even if something fails here.
 */
export const prepopulateGuard: CanActivateFn = async (route, { url }) => {
  if (!isDealers(url)) await withPatience(inject(Intake).apply(parametersOf(route)));
  return true;
};

/** Stores the partner and the wanted service before the customer is led to an address without them. */
export function storeOrigin(route: ActivatedRouteSnapshot, { url }: RouterStateSnapshot): void {
  if (!isDealers(url)) inject(Intake).storeOrigin(parametersOf(route));
}

/** Links of the car dealer are read by a guard of their own. */
const isDealers = (url: string) => /^\/riviva\b/.test(url);

/** One partner's links have some of the parameters in their path. */
function parametersOf({ params, queryParams }: ActivatedRouteSnapshot): Params {
  return { ...params, ...queryParams };
}

const pick = (parameters: Params, names: readonly string[]): Readonly<Record<string, string>> =>
  Object.fromEntries(names.flatMap((name) => (name in parameters ? [[name, String(parameters[name])]] : [])));

@Service()
class Intake {
  private readonly authService = inject(AuthService);
  private readonly userService = inject(UserService);
  private readonly utilitiesService = inject(UtilitiesService);
  private readonly cart = inject(JobRequestService);
  private readonly linkVehicle = inject(LinkVehicleService);

  async apply(parameters: Params): Promise<void> {
    this.storeOrigin(parameters);
    const signedIn = this.authService.loggedIn();
    const vehicle = signedIn ? this.customersVehicle(parameters) : this.visitorsVehicle(parameters);
    if (vehicle instanceof Promise) return this.linkVehicle.choose(vehicle);
    if (vehicle) this.cart.setVehicle(vehicle);
    else if (!signedIn) this.storeWantedTime(parameters);
  }

  storeOrigin(parameters: Params): void {
    this.storeCustomer(parameters);
    if ('productId' in parameters)
      this.cart.preselectedProductIds = [parameters['productId']].flat().map((id) => parseInt(String(id)));
  }

  /** Partners' links name the partner and the type of customer. */
  private storeCustomer(parameters: Params): void {
    const { customerType, partnerId } = pick(parameters, ['customerType', 'partnerId']);
    if (!customerType && !partnerId) return;
    this.userService.updateUntilReload({
      ...(customerType && { customerType }),
      ...(partnerId && { partnerId: Number(partnerId) }),
    });
  }

  private customersVehicle(parameters: Params): Vehicle | undefined | Promise<Vehicle | undefined> {
    const { vehicleId, vin } = pick(parameters, ['vehicleId', 'vin']);
    const { vehicles = [] } = this.userService.user();
    if (vehicleId) return vehicles.find(({ id }) => id === parseInt(vehicleId)) ?? {};
    return vin ? this.linkVehicle.ownVehicle(vin, COMPONENT) : undefined;
  }

  private visitorsVehicle(parameters: Params): Vehicle | undefined | Promise<Vehicle | undefined> {
    const { vin, license, state } = pick(parameters, ['vin', 'license', 'state']);
    if (vin) return this.linkVehicle.visitorsVehicle({ vin }, COMPONENT);
    if (license && state) return this.linkVehicle.visitorsVehicle({ license, state }, COMPONENT);
    // The vehicle is not saved yet. The vehicle step opens with the known details.
    const described = pick(parameters, ['license', 'state', 'make', 'model', 'year']);
    return isEmpty(described) ? undefined : described;
  }

  /** The partner's site has offered a time and a technician. The schedule step opens with them. */
  private storeWantedTime(parameters: Params): void {
    const hint = pick(parameters, ['postalCode', 'providerId', 'selectedTime']);
    if (isEmpty(hint)) return;
    this.utilitiesService.setRecord(SCHEDULE_HINT, hint);
    const { postalCode: zip } = hint;
    if (zip) this.userService.updateUserData({ zip });
  }
}
