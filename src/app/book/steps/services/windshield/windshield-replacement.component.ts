/*
 * Asks for the kind of damage and optional notes, which become required when other glass is
 * broken. One condition, lacksNotes, drives both error messages and holds back the result, so what
 * the customer sees and what the panel accepts can't drift apart. Once it is false, the result is
 * the entry's service with the notes from windshieldNotes.
 */
import { Component, computed } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import type { ServiceItem } from '../../../../core/records/service-item';
import { isEmpty } from '../../../../core/utilities/emptiness';
import { ErrorComponent } from '../../../../shared/errors/error.component';
import { SingleChoiceComponent } from '../choices/single-choice.component';
import { ServiceNotesComponent } from '../service-notes.component';
import { ServicePanel } from '../service-panel';
import { NEW_WINDSHIELD, OTHER_GLASS, windshieldNotes } from './windshield-notes';

/** The panel for broken glass: it asks which glass is broken. */
@Component({
  selector: 'app-windshield-replacement',
  imports: [ErrorComponent, FormField, ServiceNotesComponent, SingleChoiceComponent],
  template: `
    @if (lacksNotes()) {
      <app-error
        errorMessage="Please describe which glass is damaged or broken, e.g., passenger side front window, etc. in the notes field below."
        [showContactInfo]="false"
      />
    }
    <app-single-choice
      question="Select a service and describe your issue, what happened, etc."
      [choices]="issues"
      [formField]="windshieldForm.issue"
    />
    <div>
      <app-service-notes
        [component]="component"
        [entryName]="entry().name"
        [placeholder]="otherSelected() ? 'Describe which glass is broken.' : 'Enter additional notes here.'"
        [formField]="windshieldForm.additionalNotes"
      />
      @if (lacksNotes()) {
        <p class="field-error">This field is required</p>
      }
    </div>
  `,
  host: { class: 'stack' },
})
export class WindshieldReplacementComponent extends ServicePanel {
  override readonly component = 'windshield';
  override readonly takesPhotos = true;

  /**
   * A new windshield is preselected, so with fresh answers the panel is finished at once, without
   * any input.
   */
  protected readonly windshieldForm = form(
    this.storedAnswers(() => ({ issue: NEW_WINDSHIELD, additionalNotes: '' })),
  );
  protected readonly otherSelected = computed(() => this.windshieldForm.issue().value() === OTHER_GLASS);
  /**
   * True as soon as the customer picks other glass with empty notes, not just after an attempt to
   * continue. Going back to a new windshield clears it.
   */
  protected readonly lacksNotes = computed(
    () => this.otherSelected() && isEmpty(this.windshieldForm.additionalNotes().value()),
  );

  /**
   * The stored issue is the caption itself. Using the constants keeps the comparison in
   * otherSelected valid when a text is reworded.
   */
  protected readonly issues = [NEW_WINDSHIELD, OTHER_GLASS];

  override readonly finished = computed<ServiceItem | null>(() => {
    if (this.lacksNotes()) return null;
    const { issue, additionalNotes } = this.windshieldForm().value();
    // The notes come after the spread so that they replace any notes of the service. Without
    // additional notes they read "WINDSHIELD", then the issue, and end in a line break.
    return { ...this.entry().service, notes: windshieldNotes(issue, additionalNotes) };
  });
}
