/*
 * Loads the approval criteria of the signed-in user, shows them as a form and saves what was
 * changed. `load` fetches the record together with the services that can be exempt, and `show`
 * turns them into form state and keeps a snapshot in `shown`. `save` compares the form with that
 * snapshot, and the difference is applied to a freshly read record, so a colleague's changes to
 * other limits survive. Both paths end in `show`, which makes the snapshot match the form again.
 */
import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { form, FormRoot, min, readonly, required } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { distinctUntilChanged, map } from 'rxjs';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { JobService } from '../../core/jobs/job.service';
import type {
  ApprovalCriteria,
  ExemptableEntry,
  ExemptableOption,
} from '../../core/records/approval-criteria';
import { AskOnce } from '../../core/requests/ask-once';
import { reasonFor } from '../../core/requests/outcome';
import { answerOf, countedAsDone } from '../../core/requests/reply-of';
import { saveChanges } from '../../core/requests/save-changes';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { LatestQuestion } from '../../core/utilities/latest-question';
import { ErrorComponent } from '../../shared/errors/error.component';
import { TryAgainComponent } from '../../shared/errors/try-again.component';
import { ErrorState } from '../../shared/errors/error-state';
import { describePage } from '../../shared/page-description';
import { SnackBarService } from '../../shared/snack-bar/snack-bar.service';
import { FullPageSpinnerComponent } from '../../shared/spinners/full-page-spinner.component';
import { EventTrackingDirective } from '../../shared/widgets/event-tracking.directive';
import { AccountPageComponent } from '../frame/account-page.component';
import {
  authorizedProducts,
  changedLimits,
  exemptEntries,
  Limits,
  limitsOf,
  needsExceptions,
  offeredEntries,
  toChoices,
} from './approval-choices';
import { ApproverChoiceComponent } from './approver-choice.component';
import { increaseOptions, quoteOptions } from './approver-options';

const COMPONENT = 'approval-limits';

/**
 * Spread below the stored record in `save`, so a user without one still gets every field. Zero
 * limits read as 'master', the strictest choice.
 */
const nothingStored: ApprovalCriteria = { id: null, maximum: 0, allowedIncrease: 0, authorizedProducts: '0' };

const notSaved = { message: 'Something went wrong updating your approval criteria. Please try again.' };

/** Lets a fleet's master decide how much the employees may approve. */
@Component({
  selector: 'app-approval-limits',
  imports: [
    AccountPageComponent,
    ApproverChoiceComponent,
    ErrorComponent,
    EventTrackingDirective,
    FormRoot,
    FullPageSpinnerComponent,
    MatButton,
    MatCheckbox,
    TryAgainComponent,
  ],
  templateUrl: './approval-limits.component.html',
  styleUrl: './approval-limits.component.scss',
})
export class ApprovalLimitsComponent extends ErrorState {
  private readonly userService = inject(UserService);
  private readonly jobService = inject(JobService);
  private readonly askOnce = inject(AskOnce);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly snackBar = inject(SnackBarService);
  private readonly destroyRef = inject(DestroyRef);
  /**
   * `load` can run twice at once, after a change of user and after a cancel; this tells which run
   * is the latest.
   */
  private readonly question = new LatestQuestion();

  private readonly choices = signal(toChoices());
  /**
   * The form writes into `choices`, and `show` replaces that signal's value as a whole, so the two
   * have no separate state to keep in step.
   */
  protected readonly limitsForm = form(
    this.choices,
    (path) => {
      // The amount counts only for 'above limit'; for the other two approvers `limitsOf` ignores
      // it.
      readonly(path.quoteLimit, ({ valueOf }) => valueOf(path.quotes) !== 'above limit');
      // An emptied field holds null, which `limitsOf` would turn into 0, and a stored 0 is read
      // back as 'master'.
      required(path.quoteLimit);
      min(path.quoteLimit, 0);
      readonly(path.increaseLimit, ({ valueOf }) => valueOf(path.increases) !== 'above limit');
      required(path.increaseLimit);
      // There is no upper bound: 9999 percent becomes 99.99, which is read back as 'employees'.
      min(path.increaseLimit, 0);
    },
    { submission: { action: () => this.save() } },
  );
  protected readonly entries = signal<readonly ExemptableEntry[]>([]);
  /**
   * Holds the very objects of `entries`, since membership is tested by identity. After new entries
   * are set, this set has to be rebuilt from them, as `show` does.
   */
  protected readonly exempt = signal<ReadonlySet<ExemptableEntry>>(new Set());
  protected readonly showsExceptions = computed(
    () => this.entries().length > 0 && needsExceptions(this.choices()),
  );
  private readonly options = signal<readonly ExemptableOption[]>([]);
  /** What the form would send as it was filled in from the stored record; null until that has been read. */
  private readonly shown = signal<Limits | null>(null);
  protected readonly isMissing = computed(() => !this.shown());
  protected readonly loadingMessage = signal('Loading...');

  protected readonly component = COMPONENT;
  protected readonly quoteOptions = quoteOptions;
  protected readonly increaseOptions = increaseOptions;
  protected readonly events = USER_EVENT_TYPE;

  constructor() {
    super();
    describePage('Vidadi - Approval Limits');
    // Only a different id loads again. Reloading at each update of the same user would throw away
    // choices that are not saved yet.
    const userId = this.userService.getUserData().pipe(map(({ id }) => id));
    userId.pipe(distinctUntilChanged(), takeUntilDestroyed()).subscribe(() => void this.load());
  }

  /**
   * Reads the record again instead of restoring the snapshot, so it also brings in what others
   * have saved since.
   */
  protected async cancel(): Promise<void> {
    this.clearError();
    scrollTo(0, 0);
    await this.load();
  }

  protected setExempt(entry: ExemptableEntry, isExempt: boolean): void {
    const { CLICK_APPROVALS_SERVICE_EXCEPTION } = USER_EVENT_TYPE;
    const label = `${entry.name}: ${isExempt}`;
    const eventType = this.eventTrackingService.custom(CLICK_APPROVALS_SERVICE_EXCEPTION, label);
    this.eventTrackingService.trackClickEvent(COMPONENT, 'click', eventType);
    // A new set is made each time, because a signal that gets the same object back does not notify
    // its readers.
    this.exempt.update((exempt) =>
      isExempt ? new Set([...exempt, entry]) : new Set([...exempt].filter((one) => one !== entry)),
    );
  }

  private async load(): Promise<void> {
    // Asked before the check of the id, so that a user without one also outdates a request that is
    // still under way.
    const isLatest = this.question.ask();
    const { id } = this.userService.user();
    if (!id) {
      this.loadingMessage.set('');
      return this.setError('The masterUserId is missing or invalid.');
    }
    this.loadingMessage.set('Getting approval criteria...');
    const reply = await answerOf(this.jobService.getApprovalCriteria(id));
    // A late reply must not overwrite a newer one. It also leaves the loading message alone, which
    // by then belongs to the newer request.
    if (!isLatest() || this.destroyRef.destroyed) return;
    this.loadingMessage.set('');
    // If the first load fails, `shown` stays null, and `save` refuses to send anything.
    if (!reply) return this.showNotRead();

    const { approvalCriteria, catalogEntryRecordList, catalogOptionRecordList } = reply;
    const entries = offeredEntries(catalogEntryRecordList, catalogOptionRecordList);
    // The options and entries must be set before `show`, which needs both to translate stored
    // product ids into entries.
    this.options.set(catalogOptionRecordList);
    this.entries.set(entries);
    this.show(approvalCriteria);
  }

  private show(criteria?: ApprovalCriteria): void {
    this.exempt.set(new Set(exemptEntries(criteria?.authorizedProducts, this.entries(), this.options())));
    this.choices.set(toChoices(criteria));
    // Taken from the form, not from the record, because the translation can alter values. A stored
    // "52" whose option also covers 51 comes back as "51,52", and a share of 0.125 as 0.12.
    // Compared with the raw record, these would look like changes by the manager.
    this.shown.set(this.chosen());
  }

  private chosen(): Limits {
    // Filtering `entries` gives a fixed order, however the boxes were ticked. `changedLimits`
    // compares the ids as text, so another order would count as a change.
    const exempt = this.entries().filter((entry) => this.exempt().has(entry));
    return {
      authorizedProducts: authorizedProducts(exempt, this.options()),
      ...limitsOf(this.choices()),
    };
  }

  private async save(): Promise<void> {
    // Read once, before the first await, so that the comparison keeps its base even if a load
    // replaces the snapshot meanwhile.
    const shown = this.shown();
    // The form does not show what is stored, so saving it would overwrite that.
    if (!shown) {
      scrollTo(0, 0);
      return this.showNotRead();
    }
    this.clearError();
    this.loadingMessage.set('Updating Approval Criteria...');
    const { id: masterUserId = 0 } = this.userService.user();
    const exchange = {
      what: 'your change',
      record: 'approval criteria',
      load: async (): Promise<ApprovalCriteria | null> => {
        const reply = await answerOf(this.jobService.getApprovalCriteria(masterUserId));
        // A failed read stays falsy here and is not mistaken for an empty record. `masterUserId`
        // comes last, so it wins over a stored one.
        return reply && { ...nothingStored, ...reply.approvalCriteria, masterUserId };
      },
      send: (criteria: ApprovalCriteria) =>
        this.jobService.updateApprovalCriteria(criteria).map(countedAsDone),
    };
    // Fixed before the exchange starts; what is ticked or typed while it runs is not part of this
    // save.
    const chosen = this.chosen();
    // With 0.1 shown, 0.2 chosen and a maximum that a colleague has lowered from 450 to 100, only
    // the 0.2 is sent and the 100 stays.
    const outcome = await saveChanges(this.askOnce, exchange, (now) => changedLimits(shown, chosen, now));
    if (this.destroyRef.destroyed) return;
    this.loadingMessage.set('');
    // The form and the snapshot stay as they were, so the same changes can be sent again.
    if (outcome.is !== 'done') return this.setError(reasonFor(outcome, notSaved).message);
    // A colleague may have changed the other limits since they were shown.
    this.show(outcome.answer.record);
    scrollTo(0, 0);
    this.snackBar.show('Approval Criteria Updated', 3);
  }

  private showNotRead(): void {
    this.setError('There was an issue getting the approval criteria for this user, please try again!');
  }
}
