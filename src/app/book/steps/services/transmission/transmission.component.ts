/*
 * Combines a form for the type, symptoms and notes with a separately held service option. The
 * result is null until a service is chosen, the form is valid and a diagnostic is explained; then
 * it is the service with notes for staff. The chosen type is also offered as a fact about the
 * vehicle. When something is missing, showMissing points the customer either to the form errors or
 * to the choice of service.
 */
import { Component, computed, ElementRef, inject, linkedSignal, signal, viewChild } from '@angular/core';
import { form, FormField, FormRoot, required } from '@angular/forms/signals';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatOption, MatSelect } from '@angular/material/select';
import { SELECT_LISTS } from '../../../../core/constants/select-lists';
import type { CatalogOption, ServiceItem } from '../../../../core/records/service-item';
import { ErrorComponent } from '../../../../shared/errors/error.component';
import { ErrorsAfterSubmitDirective } from '../../../../shared/forms/errors-after-submit.directive';
import { MultipleChoiceComponent } from '../choices/multiple-choice.component';
import { SingleChoiceComponent } from '../choices/single-choice.component';
import { ServiceNotesComponent } from '../service-notes.component';
import { ServicePanel } from '../service-panel';
import { TRANSMISSION_DIAGNOSTIC, transmissionNotes, transmissionSymptoms } from './transmission-notes';

interface TransmissionOptions {
  /** 1 automatic, 2 manual. */
  readonly type: number | null;
  /** The transmission in the vehicle's record at the time when the customer chose the type. */
  readonly known: number | null;
  /**
   * Kept even if the customer switches to another service; transmissionNotes leaves them out
   * unless it is the diagnostic.
   */
  readonly symptoms: readonly string[];
  readonly additionalNotes: string;
}

/** The panel for transmissions: it asks which service the customer wants, and what is wrong. */
@Component({
  selector: 'app-transmission',
  imports: [
    ErrorComponent,
    ErrorsAfterSubmitDirective,
    FormField,
    FormRoot,
    MatError,
    MatFormField,
    MatLabel,
    MatOption,
    MatSelect,
    MultipleChoiceComponent,
    ServiceNotesComponent,
    SingleChoiceComponent,
  ],
  templateUrl: './transmission.component.html',
  host: { class: 'stack' },
})
export class TransmissionComponent extends ServicePanel {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef);
  private readonly errors = viewChild.required(ErrorsAfterSubmitDirective);

  override readonly component = 'transmission';
  override readonly takesPhotos = true;

  /**
   * The second function reconciles stored answers with the vehicle. If its recorded transmission
   * has changed since, the type follows the record, while symptoms and notes stay. Stored { type:
   * 2, known: null } with a record of 1 becomes { type: 1, known: 1 }; with a record still empty,
   * the customer's 2 is kept.
   */
  protected readonly transmissionForm = form(
    this.storedAnswers<TransmissionOptions>(
      () => ({ ...this.knownType(), symptoms: [], additionalNotes: '' }),
      (stored) => (stored.known === this.knownType().known ? stored : { ...stored, ...this.knownType() }),
    ),
    ({ type }) => required(type),
  );
  /**
   * Follows the wanted option until the customer picks another one, and starts over from it when
   * the wanted option changes.
   */
  protected readonly selectedOption = linkedSignal(() => this.wantedOption());
  protected readonly isDiagnostic = computed(() => this.selectedOption()?.name === TRANSMISSION_DIAGNOSTIC);
  /** The customer tried to continue without choosing a service. */
  protected readonly lacksIssue = signal(false);

  protected readonly types = SELECT_LISTS.vehicleTransmission;
  protected readonly symptoms = transmissionSymptoms;
  protected readonly nameOf = ({ name = '' }: CatalogOption) => name;

  /**
   * A diagnostic needs at least one symptom or a note, while other services need no explanation.
   */
  override readonly finished = computed<ServiceItem | null>(() => {
    const { additionalNotes, symptoms } = this.transmissionForm().value();
    const { name = '', service } = this.selectedOption() ?? {};
    const isExplained = !this.isDiagnostic() || symptoms.length > 0 || !!additionalNotes;
    if (!service || !isExplained || this.transmissionForm().invalid()) return null;
    return { ...service, notes: transmissionNotes(name, additionalNotes, symptoms) };
  });
  /**
   * The form holds null for an unknown type, which becomes undefined here.
   */
  override readonly aboutVehicle = computed(() => ({
    transmission: this.transmissionForm.type().value() ?? undefined,
  }));

  /**
   * Both values start out equal. They differ once the customer picks another type, and "known"
   * still tells which record that pick was based on. A missing or zero transmission becomes null,
   * so that the required check applies.
   */
  private knownType() {
    const known = this.vehicle().transmission || null;
    return { type: known, known };
  }

  /**
   * Form errors go first. With a valid form, what is lacking is a service or the explanation of a
   * diagnostic, so the view scrolls back to the top of the panel.
   */
  protected override showMissing(): void {
    if (this.transmissionForm().invalid()) return this.errors().showErrors();
    this.lacksIssue.set(true);
    this.element.nativeElement.scrollIntoView({ behavior: 'smooth' });
  }

  /**
   * Any new pick withdraws the message about the missing service, even before the panel is
   * finished.
   */
  protected clickCatalogOption(option: CatalogOption | undefined): void {
    this.lacksIssue.set(false);
    this.selectedOption.set(option);
  }
}
