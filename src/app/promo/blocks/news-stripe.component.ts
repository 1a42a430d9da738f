/*
 * Picks the articles in the settings that list the visitor's market, and shows their logos above
 * links to the social profiles that have an address. The articles follow the market as the user
 * service emits it, whereas the profiles are worked out once, when the component is created. Both
 * kinds of link report the same analytics event and differ in its label.
 */
import { Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { faInstagram } from '@fortawesome/free-brands-svg-icons/faInstagram';
import { faLinkedin } from '@fortawesome/free-brands-svg-icons/faLinkedin';
import { faSquareFacebook } from '@fortawesome/free-brands-svg-icons/faSquareFacebook';
import { faSquareTwitter } from '@fortawesome/free-brands-svg-icons/faSquareTwitter';
import { SETTINGS } from '../../platform/settings';
import { UserService } from '../../core/user/user.service';
import { marketKey } from '../../core/utilities/markets';
import { SiteLinkDirective } from '../../shared/links/site-link.directive';
import { IconComponent } from '../../shared/widgets/icon.component';

/** Links to articles about us from the visitor's market, and to our pages in social networks. */
@Component({
  selector: 'app-news-stripe',
  imports: [IconComponent, SiteLinkDirective],
  template: `
    <h2>In the News and Across the Web</h2>
    <p class="links">
      @for (article of articles(); track article.address) {
        <a
          appSiteLink
          target="_blank"
          analytics-category="landing"
          analytics-event="click news link"
          [attr.analytics-label]="article.name.toLowerCase()"
          [href]="article.address"
        >
          <img
            loading="lazy"
            width="140"
            height="40"
            [src]="article.logoUrl"
            [alt]="article.name + ' logo'"
          />
        </a>
      }
    </p>
    <p class="links">
      @for (profile of profiles; track profile.name) {
        <a
          appSiteLink
          target="_blank"
          analytics-category="landing"
          analytics-event="click news link"
          [attr.analytics-label]="profile.name"
          [attr.aria-label]="'follow us on ' + profile.name"
          [href]="profile.address"
        >
          <app-icon size="2" [icon]="profile.icon" />
        </a>
      }
    </p>
    <a appSiteLink class="link" href="/press">See All Articles</a>
  `,
  styleUrl: './news-stripe.component.scss',
})
export class NewsStripeComponent {
  private readonly settings = inject(SETTINGS);
  /**
   * The initial value lets the template read a market before the stream has emitted one.
   */
  private readonly market = toSignal(inject(UserService).market, { initialValue: '' });

  protected readonly articles = computed(() => {
    // The key is lowered before the comparison, so the markets in the settings must be written in
    // lower case to match. If no key comes out, the visitor sees the articles for Seattle.
    const market = marketKey(this.market()).toLowerCase() || 'seattle';
    // An article without an address is dropped, as its logo would link to nothing. The template
    // also tracks articles by address, so each should occur once.
    return this.settings.newsLinks.filter(({ address, markets }) => address && markets.includes(market));
  });

  /**
   * A profile whose address is missing from the settings gets no icon. This field has to stay
   * below settings, because initialisers run from top to bottom and this one reads settings at
   * once.
   */
  protected readonly profiles = [
    { name: 'facebook', icon: faSquareFacebook, address: this.settings.socialLinks.facebook },
    { name: 'twitter', icon: faSquareTwitter, address: this.settings.socialLinks.twitter },
    { name: 'instagram', icon: faInstagram, address: this.settings.socialLinks.instagram },
    { name: 'linkedin', icon: faLinkedin, address: this.settings.socialLinks.linkedIn },
  ].filter(({ address }) => address);
}
