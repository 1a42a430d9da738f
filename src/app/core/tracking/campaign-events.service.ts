import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import type { LandingPageDetail } from '../records/landing-page-detail';
import { AuthService } from '../session/auth.service';
import { UserService } from '../user/user.service';
import { consoleLog } from '../../platform/log';
import { EventTrackingService } from './event-tracking.service';

/** A milestone of a booking, credited to the partner and landing page that the visitor came through. */
export interface CampaignEvent {
  readonly eventName: string;
  /** Base64 of the JSON text of what the event is about. */
  readonly metadata: string;
  readonly partnerId?: number | null;
  readonly landingPageDetailId?: number | null;
  readonly userId?: number;
  readonly prospectId: number;
  readonly persistentKey: string;
  readonly sessionKey: string | null;
}

@Service()
export class CampaignEventsService {
  private readonly http = inject(HttpClient);
  private readonly authService = inject(AuthService);
  private readonly userService = inject(UserService);
  private readonly eventTrackingService = inject(EventTrackingService);

  partnerId?: number | null;
  landingPageDetailId?: number | null;

  /** The landing page that the visitor came through, until a booking uses it. */
  landingPageDetail: LandingPageDetail = {};
  landingPage = false;

  logBookingFlowStep(step: string): void {
    this.logEvent('Booking Flow Step', { step });
  }

  logZipEntered(zip: string): void {
    this.logEvent('Zip Entered', { zip });
  }

  logVinEntered(vin: string): void {
    this.logEvent('VIN Entered', { vin });
  }

  logLicenseEntered(license: { readonly license: string; readonly state: string }): void {
    this.logEvent('License Entered', { license });
  }

  logFirstAvailability(date: string): void {
    this.logEvent('First Available Date', { date });
  }

  logBookedJob(jobRequestId: number): void {
    this.logEvent('Booked Job', { jobRequestId });
  }

  logEvent(eventName: string, detail: object): void {
    const { partnerId, landingPageDetailId } = this;
    const { prospectId, persistentKey, sessionKey } = this.eventTrackingService;
    try {
      this.addCampaignEvent({
        eventName,
        metadata: btoa(JSON.stringify(detail)),
        partnerId,
        landingPageDetailId,
        userId: this.userService.getCurrentUserData().id,
        prospectId,
        persistentKey,
        sessionKey,
      });
    } catch (error) {
      consoleLog(error);
    }
  }

  /** Sends the event. Callers don't wait for it, and a failure is only reported to developers. */
  addCampaignEvent(event: CampaignEvent): void {
    const [path, options] = this.authService.loggedIn()
      ? ['/job/addcampaigneventauthed', this.authService.getAuthHeaders()]
      : ['/job/addcampaignevent', this.authService.getBasicAuthHeaders()];
    this.http.post(this.authService.getBackendUrl(path), event, options).subscribe({
      error: (failure: unknown) => consoleLog(failure),
    });
  }
}
