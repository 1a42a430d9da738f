/*
 * Collects an e-mail address and a zip code, and signs the visitor up to be notified. The form
 * appears twice, in the banner and lower down, but both copies are bound to one contact form and
 * so share their values and validation. Submitting runs redeem(), which ends on the thank-you page
 * or in an error dialog.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { form, required } from '@angular/forms/signals';
import { Router } from '@angular/router';
import { ConstantsService } from '../../core/constants.service';
import { UtilitiesService } from '../../core/utilities/utilities.service';
import { ownValue } from '../../core/utilities/records';
import { openErrorDialog } from '../../shared/dialogs/error-dialog';
import { emailRule } from '../../shared/forms/email-rule';
import { zipRule } from '../../shared/forms/zip-rule';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { describePage } from '../../shared/page-description';
import { NewsStripeComponent } from '../blocks/news-stripe.component';
import { PromoHtmlComponent } from '../blocks/promo-html.component';
import { PromoFormComponent } from '../signup/promo-form.component';
import { PromoSignupService } from '../signup/promo-signup.service';
import { ComingSoonService } from './coming-soon.service';

/**
 * Keys must be in lower case, since the stored market is lowered before the lookup.
 */
const places = { yakima: 'Yakima', spokane: 'Spokane' };

/** The page for visitors from cities that we don't serve yet. They can ask for an e-mail when we do. */
@Component({
  selector: 'app-coming-soon',
  imports: [NewsStripeComponent, PromoFormComponent, PromoHtmlComponent],
  template: `
    <section class="banner on-brand">
      <img class="picture street" alt="" src="images/home-hero.svg" />
      <header>
        <h1>Vidadi is coming to {{ market }}</h1>
        <p>Sign up now, and we'll email you a discount as soon as we are there.</p>
      </header>
      <app-promo-form class="card" action="Signup now" asksForZip [contact]="contact" />
    </section>
    <app-promo-html class="page" />
    <section class="stripe">
      <h2>Be the first to know</h2>
      <app-promo-form lower action="Signup now" asksForZip [contact]="contact" />
    </section>
    <app-news-stripe class="page" />
  `,
  styleUrl: '../promo-page.scss',
})
export class ComingSoonComponent {
  private readonly constantsService = inject(ConstantsService);
  private readonly promoSignupService = inject(PromoSignupService);
  private readonly modal = inject(VidadiModalService);
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);

  /**
   * Looked up once, at creation. A stored "Spokane" becomes "spokane" and gives Spokane, while a
   * missing or unlisted market gives "your city".
   */
  protected readonly market =
    ownValue<string>(places, (inject(UtilitiesService).getLocal('market') ?? '').toLowerCase()) ??
    'your city';
  /**
   * The form keeps its values in this signal, so redeem() finds the current ones here and passes
   * the whole object on, promo included.
   */
  private readonly contactData = signal({ email: '', zip: '', promo: 'COMINGSOON' });
  protected readonly contact = form(
    this.contactData,
    ({ email, zip }) => {
      required(email);
      emailRule(email);
      // Passing a function leaves it to the rule when to read ZIPCODE_LENGTH, instead of fixing
      // the length while the form is set up.
      zipRule(zip, () => this.constantsService.ZIPCODE_LENGTH);
    },
    { submission: { action: () => this.redeem() } },
  );

  constructor() {
    describePage('Vidadi - Coming Soon');
    if (inject(ComingSoonService).getQuoteFlowRedirect())
      this.showError("We're not in your area yet. Leave your email and we'll tell you when we are.");
  }

  private async redeem(): Promise<void> {
    // The result is a message for the visitor if the sign-up was refused, and empty or missing if
    // it went through.
    const refusal = await this.promoSignupService.signUpToBeNotified(this.contactData(), 'coming-soon');
    // The visitor may have left while the request ran. Without this check, a late answer would
    // open a dialog over another page or pull them to the thank-you page.
    if (this.destroyRef.destroyed) return;
    if (refusal) this.showError(refusal);
    else await this.router.navigateByUrl('/coming-soon/thank-you');
  }

  private showError(message: string): void {
    void openErrorDialog(this.modal, { header: 'Bummer!', message });
  }
}
