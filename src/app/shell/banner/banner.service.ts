import { computed, inject, linkedSignal, Service, signal } from '@angular/core';
import { CurrentPage } from '../current-page';
import { BannerKind, bannerByTime } from './banner-decision';

/** Whether there is a banner. It is decided once, so a closed one stays closed until the client is loaded again. */
@Service()
export class BannerService {
  private readonly currentPage = inject(CurrentPage);
  private readonly path = computed(() => this.currentPage.address().split(/[?#]/)[0]);
  private readonly shown = signal<BannerKind | null>(null);
  private decision?: Promise<void>;
  private isDecided = false;

  readonly banner = this.shown.asReadonly();
  readonly isBannerVisible = computed(() => this.shown() !== null);
  /** Free slots are offered to single customers only. */
  readonly mayOfferSlots = computed(() => !this.path().includes('/fleet'));
  /**
   * While a banner may still come, pages begin under it at once. They keep that room until the next page or step of a
   * booking opens, so that nothing moves while it is used.
   */
  private readonly isExpected = linkedSignal({
    source: () => this.currentPage.address().replace(/\?[^#]*/, ''),
    computation: () => !this.isDecided && (bannerByTime(new Date()) !== null || this.mayOfferSlots()),
  });
  readonly needsRoom = computed(() => this.isExpected() || this.isBannerVisible());
  /** In pixels; 0 until the banner has been drawn. */
  readonly height = signal(0);

  /** The banner is decided by the first call only. */
  decide(banner: () => Promise<BannerKind | null>): void {
    this.decision ??= banner().then((kind) => {
      this.isDecided = true;
      this.shown.set(kind);
    });
  }

  closeBanner(): void {
    this.shown.set(null);
    this.isExpected.set(false);
  }
}
