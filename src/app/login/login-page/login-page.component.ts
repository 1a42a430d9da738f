import { Component, DestroyRef, inject, Injector } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { filter } from 'rxjs';
import { SIGN_IN_FIRST } from '../../core/session/auth.guard';
import { AuthService } from '../../core/session/auth.service';
import type { LoginCredentials } from '../../core/session/sign-in-result';
import { SETTINGS } from '../../platform/settings';
import { NewuserService } from '../../core/user/newuser.service';
import { UserService } from '../../core/user/user.service';
import { preloadNextPage } from '../../core/utilities/page-code';
import { restoreFromTab, storeInTab } from '../../core/utilities/tab-record';
import { describePage } from '../../shared/page-description';
import { settleRole } from '../../shared/role-select/settle-role';
import type { LoginInvitation } from '../login-invitation';
import { LoginComponent } from '../login-form/login.component';

/** Why somebody was sent to this page, and where they go after signing in. */
interface WayHere {
  readonly invitation: LoginInvitation;
  readonly redirectUrl: string;
}

const STORED = 'wayToLogin';

/** Signs out the present user, signs in the next one and opens the page where they belong. */
@Component({
  selector: 'app-login-page',
  imports: [LoginComponent],
  template: `
    <section class="page-small">
      <header class="page-heading">
        <img [src]="logo" alt="Logo" height="35" />
        <h1>Login</h1>
      </header>
      @if (invitation.message; as message) {
        <p [class]="invitation.isWarning ? 'notice notice-warning' : 'notice notice-success'" role="status">
          {{ message }}
        </p>
      }
      <app-login
        [class]="'card'"
        [loginData]="loginData"
        (success)="onLoginSuccess()"
        (clickSignUp)="goToSignUp()"
      />
    </section>
  `,
})
export class LoginPageComponent {
  private readonly authService = inject(AuthService);
  private readonly userService = inject(UserService);
  private readonly newuserService = inject(NewuserService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly router = inject(Router);
  private readonly injector = inject(Injector);

  protected readonly logo = `images/${inject(SETTINGS).theme}-logo-no-text.svg`;
  private readonly info = this.router.currentNavigation()?.extras.info;
  private readonly wayHere = this.findWayHere();
  protected readonly invitation = this.wayHere.invitation;
  protected readonly loginData: LoginCredentials = {
    username: this.invitation.email,
    password: '',
  };

  constructor() {
    describePage(
      'Vidadi - Login',
      'Login to view your appointments, schedule a new service, and manage your account.',
    );
    const hasSignedInElsewhere = this.info === SIGN_IN_FIRST && this.authService.loggedIn();
    // Somebody whom a page has sent here finds that page again as it was.
    if (!hasSignedInElsewhere && !this.invitation.signsNobodyOut)
      this.userService.logout(!!this.wayHere.redirectUrl);
    this.userService.redirectUrl = this.wayHere.redirectUrl;
    storeInTab(STORED, this.wayHere);
    preloadNextPage(this.wayHere.redirectUrl || '/appointments');
    if (hasSignedInElsewhere) void this.goOn();
    // The session may have ended in several tabs. One sign-in is enough for all of them.
    this.authService.userChanges
      .pipe(
        filter(
          (change) => change === 'other tab' && !!this.wayHere.redirectUrl && this.authService.loggedIn(),
        ),
        takeUntilDestroyed(),
      )
      .subscribe(() => void this.goOn());
  }

  private async goOn(): Promise<void> {
    await this.userService.settled();
    await this.onLoginSuccess();
  }

  protected async onLoginSuccess(): Promise<void> {
    await settleRole(this.injector);
    if (this.destroyRef.destroyed) return;
    await this.router.navigateByUrl(this.destination());
  }

  protected goToSignUp(): void {
    void this.router.navigate(['/newaccount']);
  }

  /**
   * Returns why the user is here, also after a reload: phones load a page again when somebody returns from their
   * e-mails or a password manager.
   */
  private findWayHere(): WayHere {
    const beforeReload = this.router.navigated ? null : restoreFromTab<WayHere>(STORED);
    if (beforeReload) return beforeReload;
    const invitation = this.info === SIGN_IN_FIRST ? undefined : (this.info as LoginInvitation | undefined);
    return {
      invitation: invitation ?? { email: invitedEmail(this.newuserService), message: '' },
      redirectUrl: this.userService.redirectUrl,
    };
  }

  /** Returns the page to open. A return address is used only once: the next user begins on their own first page. */
  private destination(): string {
    const { redirectUrl } = this.userService;
    this.userService.redirectUrl = '';
    storeInTab(STORED, null);
    return redirectUrl || this.userService.firstPage();
  }
}

/** Returns the e-mail address that a visitor has entered on a promotion page, if that page led here. */
function invitedEmail(newuserService: NewuserService): string {
  const prospect = newuserService.getProspect();
  return prospect?.fromPromo === true ? (prospect.email ?? '') : '';
}
