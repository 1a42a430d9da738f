import { inject, Service } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { replyOf } from '../../core/requests/reply-of';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import type { LoggedRequest } from '../../core/tracking/user-event';
import { UserService } from '../../core/user/user.service';
import type { ErrorRecord } from '../errors/error-record';
import type { Entry } from './vehicle-levels';

export interface Model extends Entry {
  readonly subModels?: readonly Entry[];
}

/** A list of choices. If it could not be loaded, it is empty and has an error. */
export interface CatalogList<One = Entry> {
  readonly entries: readonly One[];
  readonly failure?: ErrorRecord;
}

interface ModelQuery {
  readonly year: number;
  readonly makeId: number;
}

interface EngineQuery extends ModelQuery {
  readonly modelId: number;
  readonly subModelId: number;
}

/** The error for a temporary failure, after which the user can try again. */
export const failedForNow: ErrorRecord = {
  header: 'Uh oh!',
  message: 'Something went wrong. Please try again!',
};

const NO_MODELS = 'error - no models for make and year';

/**
 * Loads the existing makes, models and engines. With a `component`, the result of each request is recorded under its
 * name in the event log.
 */
@Service()
export class VehicleCatalogService {
  private readonly userService = inject(UserService);
  private readonly eventTrackingService = inject(EventTrackingService);

  async makes(): Promise<CatalogList> {
    const { makes = [] } = await replyOf(this.userService.getVehicleMakes({}, 'year-make-model'));
    return makes.length > 0 ? { entries: makes } : { entries: [], failure: failedForNow };
  }

  /** `unanswered` is the name of a request without an answer in the event log. It differs between the pages. */
  async models(query: ModelQuery, component?: string, unanswered = NO_MODELS): Promise<CatalogList<Model>> {
    const { responseCode, models } = await replyOf(this.userService.getVehicleModels(query));
    const isFound = responseCode === RESPONSE_CODE.SUCCESS && !!models;
    const refusal = responseCode ? NO_MODELS : unanswered;
    const label = isFound ? 'success' : refusal;
    this.track(component, label, this.userService.getVehicleModels, query, responseCode);
    if (isFound) return { entries: models };
    const none = { header: 'Oops!', message: "It appears there aren't any vehicles for this make and year." };
    return { entries: [], failure: responseCode ? none : failedForNow };
  }

  async engines(query: EngineQuery, component?: string): Promise<CatalogList> {
    const { responseCode, engines = [] } = await replyOf(this.userService.getVehicleEngines(query));
    const isFound = responseCode === RESPONSE_CODE.SUCCESS;
    const label = isFound ? 'success' : 'error';
    this.track(component, label, this.userService.getVehicleEngines, query, responseCode);
    // Without a component, the user has not asked for engines, so there is no error to show.
    if (isFound || !component) return { entries: engines };
    const message = 'We were unable to retrieve any engines for that selection.';
    return { entries: [], failure: { header: 'Bummer!', message } };
  }

  private track(
    component: string | undefined,
    label: string,
    request: LoggedRequest,
    query: object,
    responseCode?: number,
  ): void {
    if (!component) return;
    const outcome = [component, label, request, query, responseCode] as const;
    if (label === 'success') this.eventTrackingService.trackSuccessEvent(...outcome);
    else this.eventTrackingService.trackErrorEvent(...outcome);
  }
}
