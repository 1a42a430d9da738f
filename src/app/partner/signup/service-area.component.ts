/*
 * Asks the backend whether an address lies in the service area, in one or two steps. The visitor
 * first enters a zip code; if the reply is only a partial success, the fields for address, city
 * and state appear, and the next submit sends them too. The form and AreaCheck share the signal
 * `entered`, and the outcome is kept in areaCheck.
 */
import { afterRenderEffect, Component, ElementRef, inject, input, signal, viewChild } from '@angular/core';
import { form, FormField, FormRoot, hidden, required } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { MatOption, MatSelect } from '@angular/material/select';
import { ConstantsService } from '../../core/constants.service';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { SELECT_LISTS } from '../../core/constants/select-lists';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { pageEvent } from '../../core/tracking/page-event';
import { UserService } from '../../core/user/user.service';
import { ErrorComponent } from '../../shared/errors/error.component';
import { DigitsOnlyDirective } from '../../shared/forms/digits-only.directive';
import { ErrorsAfterSubmitDirective } from '../../shared/forms/errors-after-submit.directive';
import { zipRule } from '../../shared/forms/zip-rule';
import { AreaCheck } from '../../shared/location/area-check';
import { VidadiMessageComponent } from '../../shared/messages/vidadi-message.component';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import type { Programme } from './programme';

type Outcome = 'served' | 'not served' | 'unknown';

/** Tells visitors of a broker's page whether we serve their address. The check is optional. */
@Component({
  selector: 'app-service-area',
  imports: [
    DigitsOnlyDirective,
    ErrorComponent,
    ErrorsAfterSubmitDirective,
    FormField,
    FormRoot,
    MatButton,
    MatError,
    MatFormField,
    MatInput,
    MatLabel,
    MatOption,
    MatSelect,
    VidadiMessageComponent,
    VidadiSpinnerComponent,
  ],
  templateUrl: './service-area.component.html',
  host: { class: 'stack' },
})
export class ServiceAreaComponent {
  private readonly constantsService = inject(ConstantsService);
  private readonly userService = inject(UserService);
  private readonly eventTrackingService = inject(EventTrackingService);

  readonly programme = input.required<Programme>();
  private readonly errors = viewChild.required(ErrorsAfterSubmitDirective);
  private readonly answer = viewChild.required<ElementRef<HTMLElement>>('answer');

  /** True if the zip code alone was not enough for an answer. */
  protected readonly needsAddress = signal(false);
  private readonly entered = signal({ address: '', city: '', state: '', zip: '' });
  protected readonly areaCheck = new AreaCheck<Outcome>(this.entered);

  /**
   * The submit action starts checkZip without waiting for its end, so the form's own submitting
   * state doesn't cover the request.
   */
  protected readonly zipForm = form(
    this.entered,
    (path) => {
      // Hidden fields don't count for validity, so the form can be submitted with the zip code
      // alone until needsAddress is true.
      for (const field of [path.address, path.city, path.state]) {
        hidden(field, { when: () => !this.needsAddress() });
        required(field);
      }
      zipRule(path.zip, () => this.constantsService.ZIPCODE_LENGTH);
    },
    { submission: { action: async () => void this.checkZip() } },
  );
  protected readonly states = SELECT_LISTS.states.map(({ label }) => label);

  constructor() {
    // On a phone, the answer may be below the visible part of the page.
    afterRenderEffect(() => {
      // `nearest` moves the page only as far as needed, and not at all if the answer is already in
      // view.
      if (this.areaCheck.busy() || this.areaCheck.outcome())
        this.answer().nativeElement.scrollIntoView({ block: 'nearest' });
    });
  }

  private async checkZip(): Promise<void> {
    const { zip } = this.entered();
    // In the first step, only an object like `{ zip: '98101' }` goes out, without the empty
    // address fields.
    const sent = this.needsAddress() ? this.entered() : { zip };
    const { reply, isWanted } = await this.areaCheck.ask(sent, this.programme().serviceArea.component);
    const { responseCode } = reply;
    // Logged before the check of isWanted, so a failure is recorded even if its answer is no
    // longer wanted.
    if (!responseCode) this.trackFailure(sent);
    if (!isWanted) return;

    // Partial success counts once as a request for the address. If it comes again with the
    // address, the outcome is `not served`.
    if (responseCode === RESPONSE_CODE.PARTIAL_SUCCESS && !this.needsAddress()) {
      this.needsAddress.set(true);
      // Otherwise the new fields, required and still empty, could show errors before the visitor
      // has filled them in.
      this.errors().hideErrors();
    } else if (responseCode === RESPONSE_CODE.SUCCESS) this.areaCheck.outcome.set('served');
    else this.areaCheck.outcome.set(responseCode ? 'not served' : 'unknown');
  }

  private trackFailure(sent: object): void {
    // This is the programme's name for the log, such as `prevalo partner`, not the visitor's zip
    // code.
    const { zip } = this.programme().log;
    this.eventTrackingService.trackEvent(
      pageEvent(USER_EVENT_TYPE.SUBMIT, zip, 'error', this.userService.validateLocation, sent),
    );
  }
}
