/*
 * Checks an entered zip code against the service area and shows either a coverage result or an
 * error. The `entered` signal is shared by the form, which validates it, and by `areaCheck`, which
 * is built on it and holds the outcome. Submitting the form runs `checkZip`, which asks
 * `areaCheck`, reduces the reply to a `Coverage` or null, reports it to event tracking and then
 * sets the outcome or the error. A reply that is no longer wanted is tracked but changes nothing
 * in the component's own signals.
 */
import { Component, inject, signal } from '@angular/core';
import { form, FormField, FormRoot } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { faAngleRight } from '@fortawesome/free-solid-svg-icons/faAngleRight';
import { faLocationDot } from '@fortawesome/free-solid-svg-icons/faLocationDot';
import { ConstantsService } from '../../core/constants.service';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import type { ApiResponse } from '../../core/requests/api-response';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { DigitsOnlyDirective } from '../../shared/forms/digits-only.directive';
import { ErrorsAfterSubmitDirective } from '../../shared/forms/errors-after-submit.directive';
import { zipRule } from '../../shared/forms/zip-rule';
import { AreaCheck } from '../../shared/location/area-check';
import { describePage } from '../../shared/page-description';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { IconComponent } from '../../shared/widgets/icon.component';

/** How much of a zip code's area is served, in the words of the page. */
type Coverage = 'does service' | 'partially services' | 'does not service';

const COMPONENT = 'zipcheck';

/** Tells anybody whether our technicians come to a zip code. */
@Component({
  selector: 'app-zipcheck',
  imports: [
    DigitsOnlyDirective,
    ErrorsAfterSubmitDirective,
    ErrorComponent,
    IconComponent,
    FormField,
    FormRoot,
    MatButton,
    MatError,
    MatFormField,
    MatInput,
    MatLabel,
    VidadiSpinnerComponent,
  ],
  templateUrl: './zipcheck.component.html',
  styleUrl: './zipcheck.component.scss',
})
export class ZipcheckComponent {
  private readonly constantsService = inject(ConstantsService);
  private readonly userService = inject(UserService);
  private readonly eventTrackingService = inject(EventTrackingService);

  private readonly entered = signal({ zip: '' });
  protected readonly areaCheck = new AreaCheck<Coverage>(this.entered);
  protected readonly error = signal<ErrorRecord | null>(null);

  /**
   * The length is passed as a function, so it is read when the rule asks for it and not once when
   * the form is built. The action discards the promise of `checkZip`, so it resolves at once and
   * the form's submission does not last as long as the request.
   */
  protected readonly zipcheckForm = form(
    this.entered,
    ({ zip }) => zipRule(zip, () => this.constantsService.ZIPCODE_LENGTH),
    { submission: { action: async () => void this.checkZip() } },
  );

  protected readonly icons = { check: faAngleRight, marker: faLocationDot };
  protected readonly styles: Readonly<Record<Coverage, string>> = {
    'does service': 'notice-success',
    'partially services': 'notice-warning',
    'does not service': 'notice-error',
  };

  constructor() {
    describePage('Vidadi - Zip Check');
  }

  protected trackClick(): void {
    this.eventTrackingService.clickForm('zip', COMPONENT);
  }

  private async checkZip(): Promise<void> {
    this.error.set(null);
    // Taken before the await, so tracking reports the zip that was asked about even if the
    // customer has typed another one by the time the reply arrives.
    const sent = this.entered();
    const { reply, isWanted } = await this.areaCheck.ask(sent, 'ZipcheckComponent');
    const coverage = coverageOf(reply);
    this.track(sent, coverage, reply.responseCode);
    // Tracking has to stay above this exit, or replies that are not shown would go unrecorded.
    if (!isWanted) return;

    if (coverage) this.areaCheck.outcome.set(coverage);
    else {
      const message = 'We were unable to validate your zip code. Please try again.';
      this.error.set({ header: 'Oops!', message });
    }
  }

  private track(sent: { readonly zip: string }, coverage: Coverage | null, responseCode?: number): void {
    const { OOA_USER_ENTERED_WITH_ZIP_ZIPCHECK, VALIDATE_LOCATION_ZIPCHECK } = USER_EVENT_TYPE;
    // An area that is not served is still a valid answer, hence the category 'success'. The two
    // other coverages match neither condition here and send no event from this method; null goes
    // to the error event below.
    if (coverage === 'does not service') {
      const { value: type, label } = OOA_USER_ENTERED_WITH_ZIP_ZIPCHECK;
      this.eventTrackingService.trackEvent({
        category: 'success',
        type,
        name: `${label} ${sent.zip}`,
        component: COMPONENT,
      });
    }
    // The spread builds a new object, so `eventType` is replaced for this event without changing
    // what the user service holds.
    if (!coverage)
      this.eventTrackingService.trackErrorEvent(
        COMPONENT,
        'error',
        { ...this.userService.validateLocation, eventType: VALIDATE_LOCATION_ZIPCHECK },
        sent,
        responseCode,
      );
  }
}

/** Returns null if the reply says nothing about the area. */
function coverageOf({ responseCode, message }: Partial<ApiResponse>): Coverage | null {
  if (responseCode === RESPONSE_CODE.SUCCESS) return 'does service';
  if (responseCode === RESPONSE_CODE.PARTIAL_SUCCESS) return 'partially services';
  // A refusal counts only with a message. NOT_IN_SERVICE_AREA with an empty or absent message
  // gives null, like an unknown code, so the page shows 'Oops!' instead of 'does not service'.
  return responseCode === RESPONSE_CODE.NOT_IN_SERVICE_AREA && message ? 'does not service' : null;
}
