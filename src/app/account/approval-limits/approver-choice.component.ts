/*
 * Offers the possible approvers of one thing, with a field for the limit that goes with one of
 * them. It keeps no answer of its own: the parent passes in two fields of its form, and a choice
 * is written straight into them. Each choice is tracked first, under the event type that its
 * option carries.
 */
import { Component, computed, inject, input } from '@angular/core';
import { FieldTree, FormField } from '@angular/forms/signals';
import { MatFormField, MatPrefix, MatSuffix } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import type { UserEventType } from '../../core/constants/user-event-type';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import type { Approver } from './approval-choices';

export interface ApproverOption {
  readonly approver: Approver;
  readonly name: string;
  readonly text: string;
  readonly eventType: UserEventType;
}

/**
 * Shared by all instances, so two choices on one page get different names, such as approver-1 and
 * approver-2. Radio buttons with the same name would act as one group.
 */
let instances = 0;

/** Asks who approves something, and above which limit. */
@Component({
  selector: 'app-approver-choice',
  imports: [FormField, MatFormField, MatInput, MatPrefix, MatSuffix],
  templateUrl: './approver-choice.component.html',
  styles: `
    .choice mat-form-field {
      flex: 0 1 150px;
      margin: 0;
    }

    // The style of the choice is made for radio buttons, and would shrink this field.
    .choice mat-form-field input {
      width: 100%;
      height: auto;
    }
  `,
  host: { class: 'stack' },
})
export class ApproverChoiceComponent {
  private readonly eventTrackingService = inject(EventTrackingService);

  /** What has to be approved. */
  readonly label = input.required<string>();
  readonly options = input.required<readonly ApproverOption[]>();
  readonly approver = input.required<FieldTree<Approver>>();
  readonly limit = input.required<FieldTree<number | null>>();
  readonly unit = input.required<'$' | '%'>();
  readonly component = input('');

  protected readonly name = `approver-${++instances}`;
  /**
   * The first call reads the input and gives the field, the second gives that field's state.
   */
  protected readonly isInvalid = computed(() => this.limit()().invalid());

  /** A press on the limit's field also selects its option. */
  protected chooseByField(event: Event, option: ApproverOption): void {
    // The field stands in the option's label, which would select it a second time.
    event.preventDefault();
    this.choose(option);
  }

  protected choose({ approver, eventType }: ApproverOption): void {
    this.eventTrackingService.trackClickEvent(this.component(), 'click', eventType);
    this.approver()().value.set(approver);
    // Resets what was typed, since the limit means nothing for the other approvers. An emptied or
    // negative value would otherwise stay in the form, and going back to 'above limit' starts from
    // 0.
    if (approver !== 'above limit') this.limit()().value.set(0);
  }
}
