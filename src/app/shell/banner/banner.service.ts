import { computed, Service, signal } from '@angular/core';
import { BannerKind, bannerByTime } from './banner-decision';

/** Whether there is a banner. It is decided once, so a closed one stays closed until the page is loaded again. */
@Service()
export class BannerService {
  private readonly shown = signal<BannerKind | null>(null);
  /** Where the time alone tells that there will be a banner, the page begins under it at once and never moves. */
  private readonly expected = signal(bannerByTime(new Date()) !== null);

  readonly banner = this.shown.asReadonly();
  readonly isBannerVisible = computed(() => this.shown() !== null);
  readonly needsRoom = computed(() => this.expected() || this.isBannerVisible());
  /** In pixels; 0 until the banner has been drawn. */
  readonly height = signal(0);

  showBanner(banner: BannerKind | null): void {
    this.shown.set(banner);
    this.expected.set(false);
  }

  closeBanner(): void {
    this.showBanner(null);
  }
}
