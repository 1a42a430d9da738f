/*
 * Gives the account page one person to read and save, whichever of the two kinds the session
 * belongs to. The id from the token settles the kind once, and each later step branches on it: the
 * user's data comes from the signal of UserService, the second person's from a signal kept here.
 * Callers load first, then read person, and get an error record or null from load() and save().
 */
import { computed, inject, Injectable, signal } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import type { UserData } from '../../core/records/user-data';
import { codeOf, reasonFor } from '../../core/requests/outcome';
import { answerOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { accountEvent } from '../account-event';

/**
 * The person whose name, e-mail address and phone number the account page shows: the user, or the second person on an
 * account.
 */
@Injectable()
export class Profile {
  private readonly userService = inject(UserService);
  private readonly authService = inject(AuthService);
  private readonly eventTrackingService = inject(EventTrackingService);

  /**
   * Read once on creation. An id of 0 means the user; an id such as 12 means the second person
   * with that id.
   */
  private readonly sidekickId = this.authService.getSidekickIdFromToken();
  private readonly isSidekick = this.sidekickId > 0;
  private readonly user = this.userService.user;
  private readonly sidekick = signal<UserData | null>(null);
  /**
   * For the user this is true from the start. For a second person it turns true when their record
   * has arrived; until then person is an empty object.
   */
  readonly isKnown = computed(() => !this.isSidekick || !!this.sidekick());
  readonly person = computed(() => (this.isSidekick ? (this.sidekick() ?? {}) : this.user()));

  /** Loads the person's record. Returns why that failed, or null. */
  async load(): Promise<ErrorRecord | null> {
    // Refreshes the user in both cases without waiting. A failure here isn't reported, so for the
    // user load() returns null straight away.
    void answerOf(this.userService.getUser());
    if (!this.isSidekick) return null;
    const reply = await answerOf(this.userService.getSidekickUser());
    // A failed request and an empty list both end as null, which also discards a record loaded
    // earlier and leads to the error below.
    this.sidekick.set(reply?.sidekicks?.[0] ?? null);
    if (this.isKnown()) return null;
    // Goes into the tracking event only; the request itself takes no arguments.
    const asked = { sidekickId: this.sidekickId, userId: this.authService.getUserIdFromToken() };
    this.eventTrackingService.trackEvent(
      accountEvent(
        USER_EVENT_TYPE.PAGE_LOAD,
        'error calling getsidekicks',
        this.userService.getSidekickUser,
        asked,
        'page load',
      ),
    );
    return { message: 'Uh oh! We had trouble finding your account information. Please try again.' };
  }

  /** Saves changes, and shows them once the backend has accepted them. Returns why it has not, or null. */
  async save(changes: UserData): Promise<ErrorRecord | null> {
    const outcome = this.isSidekick
      ? await this.saveSidekick(changes)
      : await this.userService.saveUser(changes);
    const responseCode = codeOf(outcome);
    // Tracks failures as well as successes. The changes are laid over the person, so the event
    // contains the new values even if the backend refused them.
    this.track({ ...this.person(), ...changes }, responseCode);
    if (outcome.is === 'done') {
      // Brings the shared user data up to date, without delaying the caller.
      void answerOf(this.userService.getUser());
      return null;
    }
    if (responseCode === RESPONSE_CODE.ACCOUNT_EXISTS)
      return { message: 'Another user already exists with this email address.' };
    // When the backend gave a code, reasonFor gets no text from here; the general message is
    // passed along only when there is no code.
    return reasonFor(outcome, responseCode ? {} : { message: 'Error saving data. Please try again.' });
  }

  /**
   * Replaces the local record with the one in the answer, so person shows the change without
   * another load.
   */
  private async saveSidekick(changes: UserData) {
    const outcome = await this.userService.saveSidekick(changes);
    if (outcome.is === 'done') this.sidekick.set(outcome.answer.record);
    return outcome;
  }

  /**
   * Picks the label by the code: success, an account that exists already, or a plain error, which
   * also covers a missing code. The service method is passed as a reference and isn't called here.
   */
  private track(changed: UserData, responseCode?: number): void {
    const isSaved = responseCode === RESPONSE_CODE.SUCCESS;
    const exists = responseCode === RESPONSE_CODE.ACCOUNT_EXISTS;
    const { UPDATE_ACCOUNT } = USER_EVENT_TYPE;
    const event = this.isSidekick
      ? accountEvent(
          UPDATE_ACCOUNT,
          isSaved ? 'success' : exists ? 'error - sidekick exists' : 'error',
          this.userService.updateSidekick,
          changed,
          isSaved ? 'update sidekickaccount' : 'update sidekick account',
        )
      : accountEvent(
          UPDATE_ACCOUNT,
          isSaved ? 'success' : exists ? 'error - user exists' : 'error',
          this.userService.updateUser,
          changed,
          isSaved ? 'update user account' : 'update account',
        );
    this.eventTrackingService.trackEvent(event);
  }
}
