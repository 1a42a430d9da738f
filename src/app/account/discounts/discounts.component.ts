/*
 * Loads the user's credits and derives from them the referral link, the links for sharing it and
 * the list of unused discounts. The credits signal is the single source: refreshCredits() replaces
 * it, and the computed values follow. The constructor starts the first load, and later calls keep
 * the shown data in place while they run.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { faEnvelope } from '@fortawesome/free-solid-svg-icons/faEnvelope';
import { discountName } from '../../core/records/discount';
import type { UserCredits } from '../../core/records/user-credits';
import { isDone, replyOf } from '../../core/requests/reply-of';
import { SETTINGS } from '../../platform/settings';
import { UserService } from '../../core/user/user.service';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { TryAgainComponent } from '../../shared/errors/try-again.component';
import { SiteLinkDirective } from '../../shared/links/site-link.directive';
import { describePage } from '../../shared/page-description';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { IconComponent } from '../../shared/widgets/icon.component';
import { AccountPageComponent } from '../frame/account-page.component';
import { DiscountCodeComponent } from './discount-code.component';
import { emailLink, referralLink, shareLinks } from './share-links';

/** Shows what the user earns by inviting others, and the discounts on the account. */
@Component({
  selector: 'app-discounts',
  imports: [
    AccountPageComponent,
    DiscountCodeComponent,
    ErrorComponent,
    IconComponent,
    SiteLinkDirective,
    TryAgainComponent,
    VidadiSpinnerComponent,
  ],
  templateUrl: './discounts.component.html',
  styleUrl: './discounts.component.scss',
})
export class DiscountsComponent {
  private readonly userService = inject(UserService);
  private readonly siteUrl = inject(SETTINGS).publicSiteUrl;

  protected readonly loading = signal(true);
  protected readonly credits = signal<UserCredits | null>(null);
  protected readonly error = signal<ErrorRecord | null>(null);

  /** Empty until the code is known. */
  protected readonly link = computed(() => {
    // Before the first successful load the credits are null, and the empty object lets the
    // destructuring succeed with an undefined code.
    const { referralCode } = this.credits() ?? {};
    return referralCode ? referralLink(this.siteUrl, referralCode) : '';
  });
  protected readonly emailLink = computed(() => emailLink(this.link()));
  protected readonly shareLinks = computed(() => shareLinks(this.link()));
  /** Discounts that no booking has used yet. */
  protected readonly openDiscounts = computed(() =>
    (this.credits()?.discounts ?? []).filter(({ jobRequestId }) => !jobRequestId),
  );
  protected readonly discountName = discountName;
  protected readonly icons = { email: faEnvelope };

  constructor() {
    describePage('Vidadi - Discounts');
    // The function is a field declared further down, but field initializers run before the
    // constructor body, so it exists by now. Being an arrow function, it also keeps its "this"
    // when handed to another component.
    void this.refreshCredits();
  }

  /** Loads the discounts again. If that fails, the former ones stay. Returns the codes on the account, or null. */
  protected readonly refreshCredits = async (): Promise<readonly string[] | null> => {
    // Only a load without earlier credits counts as loading. After one success, further calls
    // leave this false, so the content is not replaced while they run.
    this.loading.set(!this.credits());
    const reply = await replyOf(this.userService.getCredits());
    this.loading.set(false);
    // A reply can arrive and still carry an error, so both conditions are needed.
    const isKnown = isDone(reply) && !reply.error;
    if (isKnown) this.credits.set(reply);
    this.error.set(isKnown ? null : { message: reply.error?.message });
    // An account without discounts gives an empty list, which callers can tell apart from the null
    // of a failure.
    return isKnown ? (reply.discounts ?? []).map(({ code }) => code) : null;
  };
}
