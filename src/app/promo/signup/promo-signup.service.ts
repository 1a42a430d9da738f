import { inject, Service } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import type { ApiResponse } from '../../core/requests/api-response';
import { isDone, replyOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UrlParamsService } from '../../core/tracking/url-params.service';
import { NewuserService } from '../../core/user/newuser.service';
import { PromoCodes } from '../../core/user/promo-codes';
import { UserService } from '../../core/user/user.service';
import { withPatience } from '../../platform/patience';
import type { LoginInvitation } from '../../login/login-invitation';
import { SnackBarService } from '../../shared/snack-bar/snack-bar.service';

/** What people enter on a promotion page. */
export interface PromoContact {
  readonly email: string;
  readonly zip: string;
  readonly promo: string;
}

/** The next page, or else an error message. If the next page is the login page, it shows the invitation. */
export type SignupOutcome =
  { readonly page: string; readonly invitation?: LoginInvitation } | { readonly problem: string };

/** Returns the page with other offers, for people who can't use the code. */
const offersAfter = (refusal: number) =>
  refusal === RESPONSE_CODE.INELIGIBLE_DISCOUNT ? '/promo/welcome-back' : '/promo/new-offer';

const problemOf = ({ message }: Partial<ApiResponse>) => message || 'Something went wrong. Please try again.';

/** Signs visitors up for promotions. If a later step fails, completed steps are not repeated. */
@Service()
export class PromoSignupService {
  private readonly userService = inject(UserService);
  private readonly newuserService = inject(NewuserService);
  private readonly urlParamsService = inject(UrlParamsService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly promoCodes = inject(PromoCodes);
  private readonly snackBar = inject(SnackBarService);
  /** The codes that have been saved for this visitor's next booking. */
  private readonly savedCodes = new Set<string>();

  constructor() {
    inject(AuthService).userChanges.subscribe(() => this.savedCodes.clear());
  }

  async signUp(contact: PromoContact, component: string): Promise<SignupOutcome> {
    const reply = await this.createProspect(contact, component);
    if (reply.responseCode === RESPONSE_CODE.ACCOUNT_EXISTS) return this.invite(contact);
    if (!isDone(reply)) return { problem: problemOf(reply) };
    return contact.promo ? this.redeem(contact.promo, component) : { page: '/promo/special-offer' };
  }

  /** Signs people up to be notified when we serve their city. Returns an error message, or null. */
  async signUpToBeNotified(contact: PromoContact, component: string): Promise<string | null> {
    const prospect = await this.createProspect(contact, component);
    // Existing customers are notified, too.
    if (!isDone(prospect) && prospect.responseCode !== RESPONSE_CODE.ACCOUNT_EXISTS)
      return problemOf(prospect);
    if (contact.promo) {
      const code = await this.saveCode(contact.promo, component);
      if (!isDone(code)) return problemOf(code);
    }
    return this.notifyWhenInZip(contact, component);
  }

  /**
   * Returns the next page for a customer who had to sign in to use the code. If the account can't use it, that is the
   * page with other offers.
   */
  async pageAfterLogin(promoCode: string): Promise<string> {
    const responseCode = (await withPatience(this.promoCodes.answerTo(promoCode))) ?? undefined;
    const isUnknown = !responseCode || responseCode === RESPONSE_CODE.UNEXPECTED_ERROR;
    if (isUnknown) this.snackBar.show(`Your code “${promoCode}” didn't work this time. We'll try again.`, 10);
    if (isUnknown || isDone({ responseCode })) return this.userService.firstPage();
    this.newuserService.setProspect({ fromPromo: true });
    return offersAfter(responseCode);
  }

  /** Saves a code for the visitor's next booking. */
  private async redeem(promoCode: string, component: string): Promise<SignupOutcome> {
    const reply = await this.saveCode(promoCode, component);
    const { responseCode } = reply;
    // An unexpected error says nothing about the code.
    if (!responseCode || responseCode === RESPONSE_CODE.UNEXPECTED_ERROR) return { problem: problemOf({}) };
    if (!isDone(reply)) return { page: offersAfter(responseCode) };
    this.newuserService.setProspect({ ...this.newuserService.getProspect(), promo: promoCode });
    return { page: '/promo/thank-you' };
  }

  /** Saves one of the offers that are open to everybody. Returns an error message, or null. */
  async chooseOffer(promoCode: string, component: string): Promise<string | null> {
    const reply = await this.saveCode(promoCode, component);
    if (!isDone(reply)) return problemOf(reply);
    this.newuserService.setProspect({ ...this.newuserService.getProspect(), promo: promoCode });
    return null;
  }

  /** Leads people who already have an account to the login page, and stores their code until they have signed in. */
  private invite({ email, promo }: PromoContact): SignupOutcome {
    const wish = promo ? `use the code “${promo}”` : 'book';
    const invitation = { email, message: `You already have an account. Log in to ${wish}.` };
    if (promo) {
      this.promoCodes.store(promo);
      this.userService.redirectUrl = `/promo/claimed/${encodeURIComponent(promo)}`;
    }
    return { page: '/login', invitation };
  }

  /** Records the visitor as a prospect. A customer is already known, and keeps the account's e-mail address. */
  private async createProspect(
    { email, zip }: PromoContact,
    component: string,
  ): Promise<Partial<ApiResponse>> {
    const { id, prospectId } = this.userService.user();
    const contact = { email, ...(zip && { zip }) };
    const reply = id
      ? { responseCode: RESPONSE_CODE.SUCCESS }
      : await replyOf(
          this.userService.newProspect(
            {
              ...this.urlParamsService.addTrackingParams({ ...contact, device: 'webapp' }),
              ...(prospectId && { prospectId }),
            },
            component,
          ),
        );
    if (isDone(reply) || reply.responseCode === RESPONSE_CODE.ACCOUNT_EXISTS)
      this.newuserService.setProspect({ ...contact, fromPromo: true });
    if ('prospectId' in reply && reply.prospectId) {
      this.newuserService.setProspectId(reply.prospectId);
      this.userService.updateUserData({ ...contact, prospectId: reply.prospectId });
    }
    return reply;
  }

  private async saveCode(promoCode: string, component: string): Promise<Partial<ApiResponse>> {
    if (this.savedCodes.has(promoCode)) return { responseCode: RESPONSE_CODE.SUCCESS };
    const reply = await replyOf(this.userService.sendPromoCode(promoCode, component));
    if (isDone(reply) && !this.userService.user().id) this.savedCodes.add(promoCode);
    return reply;
  }

  private async notifyWhenInZip({ email, zip }: PromoContact, component: string): Promise<string | null> {
    const request = { email, ipAddress: '0.0.0.0', channel: 100, adWord: zip };
    const reply = await replyOf(this.userService.subscribe(request));
    // People who are on the list already will be notified as well.
    const isListed = isDone(reply) || reply.responseCode === RESPONSE_CODE.UNEXPECTED_ERROR;
    const track = isListed ? 'trackSuccessEvent' : 'trackErrorEvent';
    this.eventTrackingService[track](
      component,
      isListed ? 'success' : 'error',
      this.userService.subscribe,
      request,
      reply.responseCode,
    );
    return isListed ? null : problemOf(reply);
  }
}
