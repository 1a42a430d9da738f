/*
 * Asks for a zip code, has the backend check it, and writes the resulting area to the user's
 * record. `complete` sends a served zip code to `choose`, which may first have to restart the
 * booking, and an unserved one to `goOnOutOfArea`, which holds the visitor back once. Both call
 * `showArea` before they create the prospect, so the record already has the new zip code if that
 * last request fails. Text that differs from the known zip code is kept as a pick in the booking's
 * answers.
 */
import { afterNextRender, Component, computed, inject, signal, viewChild } from '@angular/core';
import { form, FormField, FormRoot } from '@angular/forms/signals';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { ConstantsService } from '../../../core/constants.service';
import { RESPONSE_CODE } from '../../../core/constants/response-code';
import type { UserData } from '../../../core/records/user-data';
import { isDone, replyOf } from '../../../core/requests/reply-of';
import { CampaignEventsService } from '../../../core/tracking/campaign-events.service';
import { EventTrackingService } from '../../../core/tracking/event-tracking.service';
import { UserService } from '../../../core/user/user.service';
import { UtilitiesService } from '../../../core/utilities/utilities.service';
import { ZIP_REGEXP } from '../../../core/utilities/zip-codes';
import { ErrorsAfterSubmitDirective } from '../../../shared/forms/errors-after-submit.directive';
import { zipRule } from '../../../shared/forms/zip-rule';
import { VidadiMessageComponent } from '../../../shared/messages/vidadi-message.component';
import { VidadiModalService } from '../../../shared/modal/vidadi-modal.service';
import { BookingFlow } from '../../pages/booking-flow';
import { BookingStep, StepError, StepOutcome } from '../booking-step';
import { copyIntoPick } from '../form-pick';
import { BookingAnswers } from '../../stored/booking-answers';
import { confirmRestart } from '../../pages/restart-warning';
import { JobRequestService } from '../../cart/job-request.service';
import { SubsidiaryService } from '../../out-of-area/subsidiary.service';
import { ProspectService } from './prospect.service';

const COMPONENT = 'ZipComponent';

/**
 * Shown for a reply that is neither a success nor "not in service area", and when no prospect
 * could be created.
 */
const notTaken: StepError = { header: 'Oops!', message: 'Something went wrong please try again.' };

/** The car's location, as precise as a price needs it. */
type Area = Pick<UserData, 'zip' | 'state' | 'market'>;

/** The step that asks a visitor for the zip code, and checks whether we serve it. */
@Component({
  selector: 'app-zip',
  imports: [
    ErrorsAfterSubmitDirective,
    FormField,
    FormRoot,
    MatError,
    MatFormField,
    MatInput,
    MatLabel,
    VidadiMessageComponent,
  ],
  templateUrl: './zip.component.html',
  styleUrl: './zip.component.scss',
  host: { class: 'stack' },
})
export class ZipComponent extends BookingStep {
  private readonly userService = inject(UserService);
  private readonly constantsService = inject(ConstantsService);
  private readonly utilitiesService = inject(UtilitiesService);
  private readonly campaignEventsService = inject(CampaignEventsService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly prospectService = inject(ProspectService);
  private readonly subsidiaryService = inject(SubsidiaryService);
  private readonly cart = inject(JobRequestService);
  private readonly flow = inject(BookingFlow);
  private readonly modal = inject(VidadiModalService);
  private readonly answers = inject(BookingAnswers);
  private readonly errors = viewChild.required(ErrorsAfterSubmitDirective);

  private readonly knownZip = computed(() => this.userService.user().zip ?? '');
  /**
   * An unfinished entry goes before the known zip code, so returning to this step shows what was
   * typed last.
   */
  protected readonly zipForm = form(
    signal({ zip: this.answers.picked('zip')() ?? this.knownZip() }),
    ({ zip }) => zipRule(zip, () => this.constantsService.ZIPCODE_LENGTH),
    // Enter does the same as the "Next" of the page.
    { submission: { action: async () => void this.flow.completeStep() } },
  );
  protected readonly landingPage = this.answers.landingPage;
  /**
   * The signal belongs to the booking's answers and not to this component, so a second "Next" is
   * still recognized after the step was opened anew.
   */
  private readonly unservedZip = this.answers.unservedZip;
  /**
   * Compares with the text in the field, so the result turns false on the first edit and true
   * again if the same zip code is retyped.
   */
  protected readonly isOutOfArea = computed(() => this.zipForm.zip().value() === this.unservedZip());

  protected readonly fieldError = computed(() => {
    const zip = this.zipForm.zip().value();
    const length = this.constantsService.ZIPCODE_LENGTH;
    if (!zip) return 'You must enter a zip';
    // True only for a text of full length that fails the pattern. A text that is too short gets
    // the message about the length instead.
    const isComplete = zip.length === length && !ZIP_REGEXP.test(zip);
    return isComplete ? 'Please enter a valid zip code' : `Zip code should should be ${length} digits`;
  });

  constructor() {
    super();
    // Null for the known zip code means that nothing is pending. With 98101 known, typing 98104
    // makes a pick, and typing 98101 again removes it.
    copyIntoPick('zip', () => {
      const zip = this.zipForm.zip().value();
      return zip === this.knownZip() ? null : zip;
    });
    // The visitor has already entered the zip code on another page, so this step completes itself.
    const { zip, prospectId } = this.userService.getCurrentUserData();
    // A zip code without a prospect id means that the backend has yet to record this visitor.
    // Waiting for the render matters because `complete` may read the required view child `errors`,
    // which throws before the view exists.
    if (zip && !prospectId) afterNextRender(() => setTimeout(() => void this.flow.completeStep()));
  }

  async complete(): Promise<StepOutcome> {
    if (this.zipForm().invalid()) {
      this.errors().showErrors();
      return false;
    }
    const { zip } = this.zipForm().value();
    // Logged before the backend answers, so unserved zip codes are counted too.
    this.campaignEventsService.logZipEntered(zip);
    const reply = await replyOf(this.userService.validateLocation({ zip }, COMPONENT));
    const { responseCode, market, state } = reply;
    // It is enough if we serve a part of the zip code. The location step asks for the whole address.
    if (isDone(reply)) return this.choose({ zip, market, state });
    if (responseCode === RESPONSE_CODE.NOT_IN_SERVICE_AREA) return this.goOnOutOfArea({ zip, state });
    return notTaken;
  }

  protected trackFormClick(): void {
    this.eventTrackingService.clickForm('zip', COMPONENT);
  }

  private async choose(area: Area): Promise<StepOutcome> {
    // Must be read before `showArea` overwrites it. With 98101 known and one service in the cart,
    // 98104 needs a confirmation; with an empty cart it doesn't.
    const former = this.userService.getCurrentUserData().zip;
    const isChange = !!former && former !== area.zip && this.cart.jobRequest().services.length > 0;
    if (isChange && !(await confirmRestart(this.modal, 'zip code'))) {
      // Declining puts the former zip code back into the field, so that the field agrees with the
      // booking that was kept.
      this.zipForm.zip().value.set(former);
      return false;
    }
    if (isChange) await this.flow.restart();
    this.showArea(area);
    // After a failure here, another "Next" finds the new zip code already on record, so it doesn't
    // ask for a restart again.
    return (await this.prospectService.createProspect(area.zip ?? '')) || notTaken;
  }

  /**
   * Stays on this step at first, and tells the visitor that we don't serve the zip code. Prices are available
   * everywhere: a visitor who presses "Next" again wants to see them.
   */
  private async goOnOutOfArea({ zip = '', state }: Area): Promise<StepOutcome> {
    // Must be read before the next line sets the signal, or the first "Next" would already count
    // as the second. Only the last unserved zip code is remembered: entering 98104, then another
    // unserved one, then 98104 again stops the visitor each time.
    const isKnown = this.unservedZip() === zip;
    this.unservedZip.set(zip);
    this.utilitiesService.setLocal('market', 'OUT');
    this.showArea({ zip, state, market: 'OUT' });
    // The chosen services have other prices here.
    void this.cart.refreshPrice();
    if (!isKnown) {
      this.flow.refuse('zip');
      // Not awaited, so the step answers at once. The callback reads the current state whenever it
      // is called, and turns false once the visitor edits the zip code or leaves this step.
      void this.subsidiaryService.offer(zip, () => this.isOutOfArea() && this.flow.current() === 'zip');
      return false;
    }
    return (await this.prospectService.createProspect(zip)) || notTaken;
  }

  private showArea(area: Area): void {
    // Must be compared before the update, after which both zip codes would be equal.
    const isOther = area.zip !== this.userService.getCurrentUserData().zip;
    this.userService.updateUserData(area);
    // An address in the cart that already has the new zip code is kept.
    if (!isOther || area.zip === this.cart.jobRequest().location.zip) return;
    // The entered address belongs to the former zip code.
    this.cart.setLocation({});
    // A pending pick would count before the emptied location of the cart, so it has to go as well.
    this.answers.picked('location').set(null);
  }
}
