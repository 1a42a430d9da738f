import { afterNextRender, Component, computed, inject, Injector, input } from '@angular/core';
import { FieldTree, FormField } from '@angular/forms/signals';
import { MatFormField, MatPrefix, MatSuffix } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { FaIconComponent } from '@fortawesome/angular-fontawesome';
import { faTriangleExclamation } from '@fortawesome/free-solid-svg-icons';
import type { UserEventType } from '../../core/constants/user-event-type';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import type { Approver } from './approval-choices';

export interface ApproverOption {
  readonly approver: Approver;
  readonly name: string;
  readonly text: string;
  readonly eventType: UserEventType;
}

let instances = 0;

/** Who approves something, and above which limit. */
@Component({
  selector: 'app-approver-choice',
  imports: [FaIconComponent, FormField, MatFormField, MatInput, MatPrefix, MatSuffix],
  templateUrl: './approver-choice.component.html',
  styles: `
    .choice mat-form-field {
      flex: 0 1 150px;
      margin: 0;
    }

    // A press on the field before it can be filled in chooses the limit, as one beside it does.
    input:disabled {
      pointer-events: none;
    }

    [role='alert'] {
      color: var(--mat-sys-error);
    }
  `,
  host: { class: 'stack' },
})
export class ApproverChoiceComponent {
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly injector = inject(Injector);

  /** What is decided on. */
  readonly label = input.required<string>();
  readonly options = input.required<readonly ApproverOption[]>();
  readonly approver = input.required<FieldTree<Approver>>();
  readonly limit = input.required<FieldTree<number | null>>();
  readonly unit = input.required<'$' | '%'>();
  readonly component = input('');

  protected readonly name = `approver-${++instances}`;
  protected readonly isInvalid = computed(() => this.limit()().invalid());
  protected readonly icons = { warning: faTriangleExclamation };

  protected choose({ approver, eventType }: ApproverOption): void {
    this.eventTrackingService.trackClickEvent(this.component(), 'click', eventType);
    this.approver()().value.set(approver);
    if (approver !== 'above limit') this.limit()().value.set(0);
  }

  /** The press on the field has also chosen the limit, and the field can be filled in by then. */
  protected focusLimit(): void {
    afterNextRender(() => this.limit()().focusBoundControl(), { injector: this.injector });
  }
}
