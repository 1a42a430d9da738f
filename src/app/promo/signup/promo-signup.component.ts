/*
 * Collects a visitor's contact data, signs the visitor up and moves on to the page that fits the
 * outcome. The link or an earlier visit fills the form, and submitting it runs redeem, which asks
 * signUp for an outcome: either a problem to show here or a page to open. With asksForZip the zip
 * is validated first, and people outside the service area are put on the notification list
 * instead. The texts, terms and partner logo depend on the code, some on the one in the link and
 * some on the one in the form.
 */
import {
  booleanAttribute,
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  linkedSignal,
  resource,
  signal,
} from '@angular/core';
import { applyWhen, form, required } from '@angular/forms/signals';
import { Router } from '@angular/router';
import { ConstantsService } from '../../core/constants.service';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { answerOf, isDone, replyOf } from '../../core/requests/reply-of';
import { SETTINGS } from '../../platform/settings';
import { UserService } from '../../core/user/user.service';
import { UtilitiesService } from '../../core/utilities/utilities.service';
import { notesOfPage, noteWithPage } from '../../core/utilities/history-notes';
import { ownValue } from '../../core/utilities/records';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { emailRule } from '../../shared/forms/email-rule';
import { zipRule } from '../../shared/forms/zip-rule';
import { describePage } from '../../shared/page-description';
import { NewsStripeComponent } from '../blocks/news-stripe.component';
import { PromoHtmlComponent } from '../blocks/promo-html.component';
import { codeTerms } from './code-terms';
import { PromoFormComponent } from './promo-form.component';
import { PromoContact, PromoSignupService, SignupOutcome } from './promo-signup.service';

const COMPONENT = 'promo-signup';

/**
 * What is kept with the page's history entry when the visitor moves on, so that known can restore
 * it.
 */
interface Notes {
  readonly contact: PromoContact;
}

/**
 * The page that campaign links open. Visitors leave their e-mail address for a discount, with or without a promo code.
 */
@Component({
  selector: 'app-promo-signup',
  imports: [ErrorComponent, NewsStripeComponent, PromoFormComponent, PromoHtmlComponent],
  templateUrl: './promo-signup.component.html',
  styleUrl: '../promo-page.scss',
})
export class PromoSignupComponent {
  private readonly userService = inject(UserService);
  private readonly constantsService = inject(ConstantsService);
  private readonly promoSignupService = inject(PromoSignupService);
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);

  /** The promo code in the link. */
  readonly promoCode = input<string>();
  readonly asksForZip = input(false, { transform: booleanAttribute });

  protected readonly error = signal<ErrorRecord | null>(null);
  private readonly linkedEmail = inject(UtilitiesService).getLocal('email') ?? '';
  /** What the link says or, for visitors who come back to correct something, what they have sent. */
  private readonly known = computed((): PromoContact => {
    const linked = { email: this.linkedEmail, zip: '', promo: this.promoCode() ?? '' };
    // A noted contact replaces the linked one as a whole, so a code that the visitor corrected
    // wins over the one in the link.
    return notesOfPage<Notes>().contact ?? linked;
  });
  /**
   * A writable copy for the form. It starts again from known when that changes, for example when
   * the link's code does, and edits are lost then.
   */
  private readonly contactData = linkedSignal(this.known);
  /**
   * Starts as true only if a code is known: an empty promo gives false. Being writable, it can
   * also be switched on later for visitors who have a code to enter.
   */
  protected readonly displayPromo = linkedSignal(() => !!this.known().promo);
  protected readonly contact = form(
    this.contactData,
    (path) => {
      required(path.email);
      emailRule(path.email);
      // Without the condition, the empty zip of a page that has no zip field could keep the form
      // from being submitted.
      applyWhen(
        path,
        () => this.asksForZip(),
        ({ zip }) => zipRule(zip, () => this.constantsService.ZIPCODE_LENGTH),
      );
      required(path.promo, { when: () => this.displayPromo() });
    },
    { submission: { action: () => this.redeem() } },
  );

  /** A campaign may have texts and a picture of its own. */
  private readonly landingPage = resource({
    // With undefined as params the loader doesn't run and the value stays undefined, so promoText
    // uses its standard texts. That is the case for links without a code and for pages that ask
    // for a zip.
    params: () => (this.asksForZip() ? undefined : this.promoCode()),
    loader: ({ params }) => this.detailOf(params),
  });
  protected readonly promoText = computed(() => ({
    header: this.landingPage.value()?.header || 'Auto Repair Made Easy',
    paragraph: this.landingPage.value()?.paragraph || 'Our trusted technicians bring the shop to your home.',
    footer: this.landingPage.value()?.footer,
    imgLink: this.landingPage.value()?.imgLink,
  }));
  /**
   * Follows the code in the form rather than the one in the link, so the terms change as the
   * visitor edits the field.
   */
  protected readonly terms = computed(() => ownValue(codeTerms, this.contactData().promo));
  protected readonly partnerLogo = `${inject(SETTINGS).campaignImagesUrl}/promo/riviva_logo_dark_bg.png`;
  /**
   * The comparison is exact: 'riviva2' matches, 'RIVIVA2' does not.
   */
  protected readonly isPartners = computed(() => ['riviva2', 'rivivaoc'].includes(this.contactData().promo));

  constructor() {
    describePage('Vidadi - New User Promo', 'Special offer for new users on Vidadi', 'noindex, nofollow');
  }

  protected async redeem(): Promise<void> {
    this.error.set(null);
    const outcome = await this.signUp();
    // The visitor may have left while the requests ran. Going on would pull them away from the
    // page they have chosen since.
    if (this.destroyRef.destroyed) return;
    if ('problem' in outcome) return this.error.set({ header: 'Oops!', message: outcome.problem });
    // Has to happen before the navigation, while this page is still the current history entry.
    noteWithPage({ contact: this.contactData() } satisfies Notes);
    // The invitation is set only for people who already have an account. As navigation info it
    // reaches the login page without appearing in the address or being stored in the history.
    await this.router.navigateByUrl(outcome.page, { info: outcome.invitation });
  }

  private async signUp(): Promise<SignupOutcome> {
    const { promo, ...contact } = this.contactData();
    // A code counts only while its field is shown. Otherwise an empty one is sent, and a
    // successful sign-up leads to /promo/special-offer instead of redeeming anything.
    const answers = { ...contact, promo: this.displayPromo() ? promo : '' };
    if (this.asksForZip()) {
      const { zip } = answers;
      const reply = await replyOf(this.userService.validateLocation({ zip }, COMPONENT));
      const isOutside = reply.responseCode === RESPONSE_CODE.NOT_IN_SERVICE_AREA;
      if (isOutside) {
        // Without a code, signUpToBeNotified skips saving one and only records the prospect and
        // subscribes the address.
        const notified = { ...answers, promo: '' };
        const problem = await this.promoSignupService.signUpToBeNotified(notified, COMPONENT);
        return problem ? { problem } : { page: '/promotion/thank-you' };
      }
      // Any other failure stops here, before a prospect is created, so the visitor can simply
      // submit again.
      if (!isDone(reply)) return { problem: 'We were unable to validate your zip code. Please try again.' };
    }
    return this.promoSignupService.signUp(answers, COMPONENT);
  }

  private async detailOf(url: string) {
    const reply = await answerOf(this.userService.getLandingPageDetail({ url, type: 'promo' }, COMPONENT));
    return reply?.landingPageDetail;
  }
}
