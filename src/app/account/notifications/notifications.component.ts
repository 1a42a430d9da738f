/*
 * Loads the user's stored preferences and the available options, turns them into groups and a set
 * of chosen ids, and sends the edited set back on request. The pure functions of
 * `notification-choices` do the grouping and the changes; this component holds the results in
 * signals. `groups` and `choices` are filled together at the end of a load, and a save works on a
 * snapshot of both, so boxes can still change while it runs.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { AskOnce } from '../../core/requests/ask-once';
import { done, failed, reasonFor } from '../../core/requests/outcome';
import { answerOf, countedAsDone } from '../../core/requests/reply-of';
import { UserService } from '../../core/user/user.service';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { TryAgainComponent } from '../../shared/errors/try-again.component';
import { describePage } from '../../shared/page-description';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { TakesFocusDirective } from '../../shared/widgets/takes-focus.directive';
import { AccountPageComponent } from '../frame/account-page.component';
import {
  Choices,
  choicesOf,
  isSameChoice,
  NotificationGroup,
  notificationGroups,
  toPreferences,
  withChoice,
} from './notification-choices';

const COMPONENT = 'notifications';

/** Lets the user choose which messages they get, and how. */
@Component({
  selector: 'app-notifications',
  imports: [
    AccountPageComponent,
    ErrorComponent,
    MatButton,
    MatCheckbox,
    TakesFocusDirective,
    TryAgainComponent,
    VidadiSpinnerComponent,
  ],
  templateUrl: './notifications.component.html',
  styles: `
    .sub-item {
      padding-inline-start: var(--vidadi-space-l);
    }
  `,
})
export class NotificationsComponent {
  private readonly userService = inject(UserService);
  private readonly askOnce = inject(AskOnce);
  private readonly destroyRef = inject(DestroyRef);
  private readonly user = this.userService.user;

  protected readonly groups = signal<readonly NotificationGroup[]>([]);
  /**
   * The set is replaced and not mutated, since a signal notifies its readers only when it gets a
   * different object.
   */
  protected readonly choices = signal<Choices>(new Set());
  protected readonly loading = signal(true);
  protected readonly saving = signal(false);
  protected readonly success = signal(false);
  protected readonly error = signal<ErrorRecord | null>(null);

  constructor() {
    describePage('Vidadi - Notifications');
    void this.load();
  }

  protected choose(group: NotificationGroup, id: number, isWanted: boolean): void {
    this.choices.update((choices) => withChoice(choices, group, id, isWanted));
    // The confirmation belongs to the choices that were sent, so any press withdraws it.
    this.success.set(false);
  }

  protected async save(): Promise<void> {
    if (this.saving()) return;
    this.saving.set(true);
    this.success.set(false);
    this.error.set(null);
    // `choose` stores a new set each time, so comparing this reference after the request reveals
    // any press in between. Even ticking a box and unticking it again counts as a change.
    const choices = this.choices();
    const groups = this.groups();
    const userId = this.user().id ?? 0;
    const body = { userId, preferences: toPreferences(groups, choices) };
    const outcome = await this.askOnce.ask<object>({
      what: 'your choice',
      send: () => this.userService.setCommunicationPreferences(body, COMPONENT).map(countedAsDone),
      look: async () => {
        const reply = await answerOf(this.userService.getCommunicationPreferences(userId, COMPONENT));
        // Stored preferences that match the sent ones prove that the save arrived, and different
        // ones count as a failure. Without a reply the falsy value is passed on, which claims
        // neither. Only offered options are compared, so a difference in a message that can't be
        // turned off doesn't matter.
        return (
          reply && (isSameChoice(groups, choices, choicesOf(reply.preferences ?? [])) ? done({}) : failed())
        );
      },
    });
    this.saving.set(false);
    // A box that was ticked in the meantime is not saved yet.
    this.success.set(outcome.is === 'done' && choices === this.choices());
    if (outcome.is !== 'done') this.error.set(reasonFor(outcome, {}));
  }

  protected async load(): Promise<void> {
    this.error.set(null);
    this.loading.set(true);
    const chosen = await answerOf(
      this.userService.getCommunicationPreferences(this.user().id ?? 0, COMPONENT),
    );
    // The options are requested only after the preferences have arrived. Showing boxes without
    // knowing the stored choices would let a save overwrite them.
    const offered = chosen && (await answerOf(this.userService.getCommunicationOptions(COMPONENT)));
    // The user may have left during the two requests, and then the signals stay untouched.
    if (this.destroyRef.destroyed) return;
    this.loading.set(false);
    // A failed request and an empty list of options both end here, with the groups and choices
    // left as they were.
    if (!offered?.options?.length) return this.error.set({});
    this.groups.set(notificationGroups(offered.options, this.user()));
    this.choices.set(choicesOf(chosen?.preferences ?? []));
  }
}
