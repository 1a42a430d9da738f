import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, ParamMap, Router, UrlTree } from '@angular/router';
import { switchMap } from 'rxjs';
import { answerOf } from '../../../core/requests/reply-of';
import { RoleService } from '../../../core/session/role.service';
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
  private readonly roleService = inject(RoleService);
  private readonly router = inject(Router);

  protected readonly errorMessage = signal('');

  constructor() {
    inject(ActivatedRoute)
      .queryParamMap.pipe(
        switchMap((link) => this.signIn(link)),
        takeUntilDestroyed(),
      )
      // Going back to the link would sign in again.
      .subscribe((page) => page && void this.router.navigateByUrl(page, { replaceUrl: true }));
  }

  /** Answers the page that the link is about, or null if the sign-in failed. */
  private async signIn(link: ParamMap): Promise<UrlTree | null> {
    this.errorMessage.set('');
    this.userService.clearUserData();
    this.roleService.setUserRole(null);

    const token = link.get('t');
    if (token) await answerOf(this.userService.loginWithToken(token));
    if (!this.userService.user().id) {
      this.userService.logout();
      this.errorMessage.set('Error logging in! Please try again later!');
      return null;
    }

    const jobId = link.get('jobId');
    if (jobId && link.get('servicereport'))
      return this.router.createUrlTree(['/appointments'], { queryParams: { jobId, serviceReport: true } });
    this.userService.setLoginAs(true);
    return this.router.parseUrl('/account');
  }
}
