import { computed, inject, linkedSignal, Service, signal } from '@angular/core';
import { CurrentPage } from '../current-page';
import { BannerKind, bannerByTime } from './banner-decision';

/** Decides once whether there is a banner. A closed banner stays closed until the client is loaded again. */
@Service()
export class BannerService {
  private readonly currentPage = inject(CurrentPage);
  private readonly path = computed(() => this.currentPage.address().split(/[?#]/)[0]);
  private readonly shown = signal<BannerKind | null>(null);
  private decision?: Promise<void>;
  private isDecided = false;

  readonly banner = this.shown.asReadonly();
  readonly isBannerVisible = computed(() => this.shown() !== null);
  /** Pages for fleets offer no free slots. */
  readonly mayOfferSlots = computed(() => !this.path().includes('/fleet'));
  /**
   * While a banner may still appear, pages leave room for it. They keep that room until the next page or step of a
   * booking opens, so that nothing moves while somebody uses the page.
   */
  private readonly isExpected = linkedSignal({
    source: () => this.currentPage.address().replace(/\?[^#]*/, ''),
    computation: () => !this.isDecided && (bannerByTime(new Date()) !== null || this.mayOfferSlots()),
  });
  readonly needsRoom = computed(() => this.isExpected() || this.isBannerVisible());
  /** In pixels; 0 until the banner has been drawn. */
  readonly height = signal(0);

  /** Only the first call decides the banner. */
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
