/*
 * Draws the reasons and a testimonial, and applies the market that the active route carries in its
 * data. One stream feeds two consumers: a signal, from which the label for the testimonial is
 * looked up, and a subscription that hands the market to the user service. So placing this block
 * on a page for a market also sets the user's market.
 */
import { Component, computed, inject } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { faLocationDot } from '@fortawesome/free-solid-svg-icons/faLocationDot';
import { faStar } from '@fortawesome/free-solid-svg-icons/faStar';
import { faWrench } from '@fortawesome/free-solid-svg-icons/faWrench';
import { map } from 'rxjs';
import { MARKETS } from '../../core/constants/markets';
import { UserService } from '../../core/user/user.service';
import { IconComponent } from '../../shared/widgets/icon.component';
import { TestimonialComponent } from './testimonial.component';

/** Reasons to book with us. On a page for a market, they mention that market. */
@Component({
  selector: 'app-promo-html',
  imports: [IconComponent, TestimonialComponent],
  template: `
    <section class="reasons" aria-label="Why Vidadi">
      @for (reason of reasons; track reason.name) {
        <div>
          <p class="icons">
            @for (icon of reason.icons; track $index) {
              <app-icon [icon]="icon" />
            }
          </p>
          <h2>{{ reason.name }}</h2>
          <p>{{ reason.words }}</p>
        </div>
      }
    </section>
    <app-testimonial [place]="market()" />
  `,
  styleUrl: './promo-html.component.scss',
})
export class PromoHtmlComponent {
  private readonly userService = inject(UserService);
  private readonly route = inject(ActivatedRoute);
  /**
   * The cast is unchecked, and routes without a market yield undefined. The router replays the
   * current data to each new subscriber, so both consumers get the market although they subscribe
   * separately.
   */
  private readonly marketKey = this.route.data.pipe(map((data) => data['market'] as string | undefined));

  /**
   * Reads shownKey, which is declared further down. That works because a computed runs when it is
   * first read, after the fields have been set. A missing or unknown key gives an empty label, as
   * the testimonial expects a string.
   */
  protected readonly market = computed(() => {
    const key = this.shownKey();
    return MARKETS.find(({ market }) => market === key)?.label ?? '';
  });
  private readonly shownKey = toSignal(this.marketKey);

  protected readonly reasons = [
    {
      name: 'Professional Technician',
      icons: Array.from({ length: 5 }, () => faStar),
      words: 'Certified, experienced, and rated by customers after every visit.',
    },
    {
      name: 'Convenient Service',
      icons: [faLocationDot],
      words: 'At home, at work, or wherever your car is parked.',
    },
    {
      name: 'Full Service Car Repair',
      icons: [faWrench],
      words: 'From an oil change to new brakes, with a price before you book.',
    },
  ];

  constructor() {
    // A page without a market leaves the user's present one alone. takeUntilDestroyed() without an
    // argument has to be called in an injection context such as this constructor.
    this.marketKey.pipe(takeUntilDestroyed()).subscribe((market) => {
      if (market) this.userService.setMarket(market);
    });
  }
}
