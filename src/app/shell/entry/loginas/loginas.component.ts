import { Location } from '@angular/common';
import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, ParamMap, Router, UrlTree } from '@angular/router';
import { switchMap } from 'rxjs';
import { answerOf } from '../../../core/requests/reply-of';
import { AuthService } from '../../../core/session/auth.service';
import { UserService } from '../../../core/user/user.service';
import { ErrorComponent } from '../../../shared/errors/error.component';

/** Signs a member of staff in as a customer, with a link of the back office. */
@Component({
  selector: 'app-loginas',
  imports: [ErrorComponent],
  template: `
    <section id="body" class="page-small">
      <h1>Logging In...</h1>
      @if (errorMessage()) {
        <app-error [errorMessage]="errorMessage()" />
      }
    </section>
  `,
})
export class LoginAsComponent {
  private readonly userService = inject(UserService);
  private readonly authService = inject(AuthService);
  private readonly location = inject(Location);
  private readonly router = inject(Router);

  protected readonly errorMessage = signal('');

  constructor() {
    inject(ActivatedRoute)
      .queryParamMap.pipe(
        switchMap((link) => this.signIn(link)),
        takeUntilDestroyed(),
      )
      .subscribe((page) => {
        if (!page) return;
        // The page may take long to open, so its address replaces the link at once: going back would sign in again.
        this.location.replaceState(page.toString());
        void this.router.navigateByUrl(page, { replaceUrl: true });
      });
  }

  /** Returns the page that the link is about, or null if the sign-in failed. */
  private async signIn(link: ParamMap): Promise<UrlTree | null> {
    this.errorMessage.set('');
    const token = link.get('t');
    if (!token || !this.authService.tokenNotExpired(token)) return this.fail();
    await answerOf(this.userService.loginWithToken(token));
    const userId = this.authService.getUserIdFromToken(token);
    // Another tab has signed in somebody else meanwhile.
    if (this.authService.getUserIdFromToken() !== userId) return this.router.parseUrl('/');
    if (!this.userService.user().id) {
      this.userService.logout();
      return this.fail();
    }

    const jobId = link.get('jobId');
    if (jobId && link.get('servicereport'))
      return this.router.createUrlTree(['/appointments'], { queryParams: { jobId, serviceReport: true } });
    this.userService.setLoginAs(true);
    return this.router.parseUrl('/account');
  }

  private fail(): null {
    this.errorMessage.set('Error logging in! Please try again later!');
    return null;
  }
}
