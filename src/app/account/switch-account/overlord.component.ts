/*
 * Loads the accounts that an administrator manages and switches the session to a chosen one. A
 * switch counts as successful only when both the session token and the loaded user carry the
 * chosen id; then the list is loaded again and the role is settled. `error` is shared by the
 * switch and the list, while `hasFailed` marks errors that come from loading the list. After each
 * wait the code checks whether the page still exists before it changes anything.
 */
import { Component, computed, DestroyRef, inject, Injector, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import type { ManagedAccount, UserData } from '../../core/records/user-data';
import { isDone, replyOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { UtilitiesService } from '../../core/utilities/utilities.service';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { TryAgainComponent } from '../../shared/errors/try-again.component';
import { describePage } from '../../shared/page-description';
import { FullNamePipe } from '../../shared/pipes/full-name.pipe';
import { settleRole } from '../../shared/role-select/settle-role';
import { FullPageSpinnerComponent } from '../../shared/spinners/full-page-spinner.component';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { TakesFocusDirective } from '../../shared/widgets/takes-focus.directive';
import { accountEvent } from '../account-event';
import { AccountPageComponent } from '../frame/account-page.component';

/**
 * Shown both when the user has no right to ask for a list and when the list comes back empty.
 */
const NONE_MANAGED: ErrorRecord = {
  header: 'No results',
  message: 'No managed accounts found',
  appearsByItself: true,
};
const NOT_SWITCHED: ErrorRecord = {
  header: 'Uh oh!',
  message: 'There was an issue switching accounts, please try again!',
};

/** Lets an administrator switch to one of the accounts that they manage, and back. */
@Component({
  selector: 'app-overlord',
  imports: [
    AccountPageComponent,
    ErrorComponent,
    FullNamePipe,
    FullPageSpinnerComponent,
    TakesFocusDirective,
    TryAgainComponent,
    VidadiSpinnerComponent,
  ],
  templateUrl: './overlord.component.html',
})
export class OverlordComponent {
  private readonly userService = inject(UserService);
  private readonly authService = inject(AuthService);
  private readonly utilitiesService = inject(UtilitiesService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly injector = inject(Injector);
  private readonly destroyRef = inject(DestroyRef);
  private readonly user = this.userService.user;

  /**
   * Null means that no load has finished yet, as opposed to an empty list.
   */
  protected readonly accounts = signal<readonly ManagedAccount[] | null>(null);
  protected readonly activeAccountId = computed(() => this.user().id);
  /** The administrator's own account. */
  protected readonly overlordAccountId = this.utilitiesService.getRecord<UserData>('overlordUserData')?.id;
  protected readonly switching = signal(false);
  protected readonly success = signal(false);
  protected readonly error = signal<ErrorRecord | null>(null);
  /** The list could not be loaded. */
  protected readonly hasFailed = signal(false);

  constructor() {
    describePage('Vidadi - Switch Account');
    void this.loadAccounts();
  }

  protected async switchAccount(userId: number): Promise<void> {
    if (this.switching()) return;
    this.switching.set(true);
    this.success.set(false);
    this.error.set(null);
    // Leaving the page cancels the switch. Otherwise the next page would show another user's records.
    const request = this.userService.switchAccount({ userId }).pipe(takeUntilDestroyed(this.destroyRef));
    await replyOf(request);
    // The session shows whether the switch succeeded, even if the new user could not be loaded at once.
    const isSwitched = this.authService.getUserIdFromToken() === userId;
    // The token can change before the matching user has been loaded. Without this wait,
    // `activeAccountId` could still hold the former id and the check below would report a failure.
    if (isSwitched) await this.userService.settled();
    if (this.destroyRef.destroyed) return;
    this.switching.set(false);
    // If the token says 7 but the loaded user is still 3, this is false and the page reports that
    // the switch failed.
    this.success.set(isSwitched && this.activeAccountId() === userId);
    scrollTo(0, 0);
    if (!this.success()) return this.error.set(NOT_SWITCHED);
    // The reload is not awaited, so settling the role doesn't have to wait for the list.
    void this.loadAccounts();
    // After an await there is no injection context any more, so the injector is handed over
    // explicitly.
    await settleRole(this.injector);
  }

  protected async loadAccounts(): Promise<void> {
    // `hasFailed` has to be read before it is reset. Only an error left by a failed load is
    // removed, so a message about a failed switch stays.
    if (this.hasFailed()) this.error.set(null);
    this.hasFailed.set(false);
    const userId = this.overlordAccountId;
    // Both the administrator's own id and an administrator token are needed to ask for the list.
    // Without them no request is sent, and the list becomes empty instead of staying null.
    if (!userId || !this.authService.administratorToken()) {
      this.accounts.set([]);
      return this.error.set(NONE_MANAGED);
    }
    const reply = await replyOf(this.userService.getAccounts({ userId }));
    if (this.destroyRef.destroyed) return;
    // A reply without accounts keeps the former list: three accounts stay visible after a failed
    // reload. If the first load fails, the list becomes empty.
    this.accounts.update((former) => reply.accounts ?? former ?? []);
    this.hasFailed.set(!isDone(reply));
    // Failure is checked first, because a failed reply without accounts would otherwise read as
    // having none to manage.
    if (this.hasFailed()) this.fail(reply.responseCode);
    else if (!reply.accounts?.length) this.error.set(NONE_MANAGED);
  }

  private fail(responseCode?: number): void {
    // The extra space tells support that the backend refused the request, and that it did not just fail.
    const end = responseCode ? ' .' : '.';
    // With a response code the text reads "accounts . Please", and without one, or with 0,
    // "accounts. Please".
    this.error.set({
      message: `Uh oh! We had trouble getting the list of managed accounts${end} Please try again.`,
    });
    this.eventTrackingService.trackEvent(
      accountEvent(USER_EVENT_TYPE.PAGE_LOAD, 'error', this.userService.getAccounts, ''),
    );
  }
}
