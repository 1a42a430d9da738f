/*
 * Edits the free text that goes with a service and adapts the field to that service. The text
 * lives in the two-way `notes` model, so the host owns it and receives every keystroke. The
 * service determines only the example in the placeholder, and `required` only marks the field and
 * switches the hint. Nothing here keeps the customer from going on without notes, so a host that
 * requires them has to test for that itself.
 */
import { Component, computed, inject, input, model } from '@angular/core';
import { MatFormField, MatHint, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { SERVICE_CODE } from '../../../core/constants/services';
import { USER_EVENT_TYPE } from '../../../core/constants/user-event-type';
import { ConstantsService } from '../../../core/constants.service';
import type { ServiceItem } from '../../../core/records/service-item';
import { EventTrackingService } from '../../../core/tracking/event-tracking.service';
import { isEmpty } from '../../../core/utilities/emptiness';

const COMPONENT = 'BasicServiceNotesComponent';

const NOTES_PLACEHOLDER_TEXT = {
  EMISSIONS: 'Please list any service codes or other issues.',
  DEFAULT: 'Are there any other details',
  DIAG: 'Example: My car makes a clicking sound when I turn the key but will not start.',
  CUSTOM: 'Example: What service is recommended for 100,000 miles on my vehicle?',
  AC: 'Example: A/C is making a strange noise when the fan starts.',
} as const;

/** The field for what the customer tells the technician about a service. */
@Component({
  selector: 'app-basic-service-notes',
  imports: [MatFormField, MatHint, MatInput, MatLabel],
  template: `
    <mat-form-field floatLabel="always" subscriptSizing="dynamic">
      <mat-label>Notes</mat-label>
      <textarea
        #field
        matInput
        rows="2"
        [required]="required()"
        [placeholder]="placeholder()"
        [value]="notes()"
        (input)="notes.set(field.value)"
        (click)="clickNotesForm()"
      ></textarea>
      @if (isMissing()) {
        <mat-hint>Notes are required for this service.</mat-hint>
      }
    </mat-form-field>
    <p class="quiet">
      *If an incorrect service is selected, then a diagnostic service will be performed and charged at the
      local market rate. Any additional repairs that are needed will be presented for approval before
      proceeding with the correct service.
    </p>
  `,
  host: { class: 'stack' },
})
export class BasicServiceNotesComponent {
  private readonly constantsService = inject(ConstantsService);
  private readonly eventTrackingService = inject(EventTrackingService);

  readonly notes = model('');
  /** The service that the notes are about. */
  readonly service = input<ServiceItem>();
  readonly required = input(false);

  /**
   * True from the start for a required field with empty notes, so the hint shows before the
   * customer has typed anything.
   */
  protected readonly isMissing = computed(() => this.required() && isEmpty(this.notes()));
  /**
   * The order of the tests matters: a service with the EMISSIONS code gets that text even if its
   * product is the diagnostic one, and the product in turn wins over the CUSTOM and AC codes.
   */
  protected readonly placeholder = computed(() => {
    // Without a service both values are undefined, and the default text is the fallback.
    const { serviceCode, productId } = this.service() ?? {};
    const { DIAGNOSTIC } = this.constantsService.getProductIdValue();
    if (serviceCode === SERVICE_CODE.EMISSIONS) return NOTES_PLACEHOLDER_TEXT.EMISSIONS;
    // The first test keeps a missing or zero productId from counting as a match if DIAGNOSTIC is
    // just as empty.
    if (productId && productId === DIAGNOSTIC) return NOTES_PLACEHOLDER_TEXT.DIAG;
    if (serviceCode === SERVICE_CODE.CUSTOM) return NOTES_PLACEHOLDER_TEXT.CUSTOM;
    if (serviceCode === SERVICE_CODE.AC) return NOTES_PLACEHOLDER_TEXT.AC;
    return NOTES_PLACEHOLDER_TEXT.DEFAULT;
  });

  protected clickNotesForm(): void {
    // These clicks have always had this type in the event log.
    this.eventTrackingService.trackClickEvent(COMPONENT, 'click', USER_EVENT_TYPE.SHOW_LICENSE_LOOKUP);
  }
}
