import { computed, Service, signal } from '@angular/core';
import type { BannerKind } from './banner-decision';

/** Whether there is a banner. It is decided once, so a closed one stays closed until the page is loaded again. */
@Service()
export class BannerService {
  private readonly shown = signal<BannerKind | null>(null);

  readonly banner = this.shown.asReadonly();
  readonly isBannerVisible = computed(() => this.shown() !== null);

  showBanner(banner: BannerKind): void {
    this.shown.set(banner);
  }

  closeBanner(): void {
    this.shown.set(null);
  }
}
