/*
 * Lets a visitor pick one of two fixed discounts and then go on to booking. The texts come from
 * the data of the route, so one component can serve different groups. A click sends the offer's
 * code through the sign-up service; meanwhile busy locks the buttons and shows the spinner. A
 * refusal appears above the heading, and the buttons work again for another try.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { faCarSide } from '@fortawesome/free-solid-svg-icons/faCarSide';
import { faFilter } from '@fortawesome/free-solid-svg-icons/faFilter';
import { NewuserService } from '../../core/user/newuser.service';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { describePage } from '../../shared/page-description';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { IconComponent } from '../../shared/widgets/icon.component';
import { PromoHtmlComponent } from '../blocks/promo-html.component';
import { PromoSignupService } from '../signup/promo-signup.service';
import { noteSignUp } from './promo-prospect.guard';

/** The texts for each group that gets these offers: returning visitors, and people without a valid code. */
export interface OffersPage {
  /**
   * Passed to describePage, whereas heading is shown on the page itself.
   */
  readonly title: string;
  readonly heading: string;
  /** Why the visitor gets these offers instead of the requested one, if the heading doesn't say so. */
  readonly reason?: string;
}

/** Offers two discounts to a visitor who can't have the one that they asked for. */
@Component({
  selector: 'app-promo-offers',
  imports: [ErrorComponent, IconComponent, PromoHtmlComponent, VidadiSpinnerComponent],
  template: `
    <section class="page-narrow">
      @if (error(); as error) {
        <app-error [error]="error" />
      }
      <h1>{{ page.heading }}</h1>
      <p>{{ page.reason }} Choose an offer, and book when you like.</p>
      <div class="choices">
        @for (offer of offers; track offer.code) {
          <button
            type="button"
            class="choice"
            [id]="offer.id"
            [disabled]="busy()"
            (click)="offerPromo(offer.code)"
          >
            <app-icon size="2" [icon]="offer.icon" />
            <span>{{ offer.name }}</span>
          </button>
        }
      </div>
      <div role="status">
        @if (busy()) {
          <app-vidadi-spinner />
        }
      </div>
    </section>
    <app-promo-html class="page" />
  `,
  // Centred, like the content below.
  styles: '.page-narrow { text-align: center; }',
})
export class PromoOffersComponent {
  private readonly promoSignupService = inject(PromoSignupService);
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);

  /**
   * The cast is unchecked, so a route that shows this component has to supply at least title and
   * heading in its data.
   */
  protected readonly page = inject(ActivatedRoute).snapshot.data as OffersPage;
  protected readonly busy = signal(false);
  protected readonly error = signal<ErrorRecord | null>(null);
  /**
   * The code is what a click sends, and the list is tracked by it, so it must be unique. The id
   * merely names the button element.
   */
  protected readonly offers = [
    { id: '20OffOilChangeButton', code: '20OILCHANGEPROMO', name: '$20 off oil change', icon: faFilter },
    { id: '10OffAnyServiceButton', code: '10%OFFPROMO', name: '10% off any service', icon: faCarSide },
  ];

  constructor() {
    describePage(this.page.title, 'Book now and receive a discounted service', 'noindex, nofollow');
    // Keeps the sign-up with this page. signUpOf falls back on that note once the prospect is
    // gone, so a visitor who returns from the login page still passes promoProspectGuard instead
    // of landing on /promo.
    noteSignUp(inject(NewuserService));
  }

  protected async offerPromo(code: string): Promise<void> {
    // The buttons are disabled at the next render, so a quick second click can still arrive here.
    // This check keeps it from sending another request.
    if (this.busy()) return;
    this.busy.set(true);
    this.error.set(null);
    // Yields a message if the offer was refused, and nothing to show if it was accepted.
    const problem = await this.promoSignupService.chooseOffer(code, 'promo-offers');
    this.busy.set(false);
    // A visitor who has left in the meantime must not be taken to /book by a late answer.
    if (this.destroyRef.destroyed) return;
    if (problem) this.error.set({ header: 'Oops!', message: problem });
    else await this.router.navigateByUrl('/book');
  }
}
