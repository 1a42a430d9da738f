/*
 * Greets a visitor with the name, blurb and terms of their promo code, and explains booking in
 * three steps. The code is read once from the sign-up, and a resource then loads its details;
 * until they arrive, general texts take their place. Creating the page also notes the sign-up with
 * it and reports a lead to Facebook.
 */
import { Component, computed, inject, resource } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { faCalendarDays } from '@fortawesome/free-solid-svg-icons/faCalendarDays';
import { faCarSide } from '@fortawesome/free-solid-svg-icons/faCarSide';
import { faWrench } from '@fortawesome/free-solid-svg-icons/faWrench';
import { Angulartics2Facebook } from 'angulartics2';
import { JobService } from '../../core/jobs/job.service';
import { answerOf } from '../../core/requests/reply-of';
import { NewuserService } from '../../core/user/newuser.service';
import { ownValue } from '../../core/utilities/records';
import { describePage } from '../../shared/page-description';
import { IconComponent } from '../../shared/widgets/icon.component';
import { TestimonialComponent } from '../blocks/testimonial.component';
import { codeTerms } from '../signup/code-terms';
import { noteSignUp, signUpOf } from './promo-prospect.guard';

/** Shows a visitor whose code was accepted what it is worth, and how booking works. */
@Component({
  selector: 'app-thank-you',
  imports: [IconComponent, MatButton, RouterLink, TestimonialComponent],
  template: `
    <section class="page-narrow">
      <h1>{{ promo.value()?.name || 'Congratulations! You have claimed your promo code.' }}</h1>
      <p>{{ promo.value()?.blurb || 'Book now to start your hassle free car ownership experience.' }}</p>
      @if (terms(); as terms) {
        <small>{{ terms }}</small>
      }
      <a matButton="filled" class="accent" id="bookNowButton" routerLink="/book">Book now</a>
    </section>
    <section class="page">
      <h2>How It Works</h2>
      <ol class="cards">
        @for (step of steps; track step.name) {
          <li class="card">
            <app-icon size="3" [icon]="step.icon" />
            <h3>{{ step.name }}</h3>
            <p>{{ step.words }}</p>
          </li>
        }
      </ol>
    </section>
    <app-testimonial class="page" place="Vidadi" />
  `,
  styleUrl: './thank-you.component.scss',
})
export class ThankYouComponent {
  private readonly jobService = inject(JobService);
  private readonly newuserService = inject(NewuserService);
  /**
   * Comes from the current prospect, or from the note kept with the page if there is no prospect.
   * promoCodeGuard makes the same lookup and sends visitors without a code to /promo.
   */
  private readonly code = signUpOf(this.newuserService).promo ?? '';

  /**
   * Has no params, so the details are loaded once for the code read at creation. The field must
   * stay below jobService and code, which the loader uses.
   */
  protected readonly promo = resource({
    loader: () => answerOf(this.jobService.getPromoDetails({ promoCode: this.code })),
  });
  /**
   * Looks the terms up by the code in the reply, not by the one sent. So no terms appear before
   * the details are there, nor for a code that codeTerms doesn't list.
   */
  protected readonly terms = computed(() => ownValue(codeTerms, this.promo.value()?.code ?? '')?.thankYou);
  protected readonly steps = [
    { icon: faCarSide, name: 'Tell us about your car', words: 'All we need is its license plate.' },
    { icon: faWrench, name: 'Choose your service', words: 'You see the price before you book.' },
    { icon: faCalendarDays, name: 'Pick a time', words: 'Our technician comes to where your car is parked.' },
  ];

  constructor() {
    describePage('Vidadi - Thank You', 'Thanks for joining Vidadi', 'noindex, nofollow');
    // Lets a visitor who comes back after the prospect was forgotten see the same code again.
    noteSignUp(this.newuserService);
    const page = { content_name: 'thank-you', content_category: 'thank-you' };
    // Sent from the constructor, so it goes out once for each creation of the page and not on each
    // render.
    inject(Angulartics2Facebook).eventTrack('Lead', page);
  }
}
