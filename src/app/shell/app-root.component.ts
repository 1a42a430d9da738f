import { Component, computed, effect, inject, linkedSignal, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router, RouterOutlet } from '@angular/router';
import { Angulartics2Facebook, Angulartics2GoogleTagManager } from 'angulartics2';
import { ConstantsService } from '../core/constants.service';
import { leaveWithUser } from '../core/session/auth.guard';
import { FullPageSpinnerComponent } from '../shared/spinners/full-page-spinner.component';
import { BannerService } from './banner/banner.service';
import { NotificationBannerComponent } from './banner/notification-banner.component';
import { CurrentPage } from './current-page';
import { FleetHeaderComponent } from './fleet-header/fleet-header.component';
import { FooterComponent } from './footer/footer.component';
import { ConsumerHeaderComponent } from './header/consumer-header.component';
import { MessageModalComponent } from './message-modal/message-modal.component';
import { SideMenuComponent } from './side-menu/side-menu.component';
import { checkBrowser } from './start/browser-check';
import { followNavigations } from './start/navigation-notes';
import { joinPhoneApp } from './start/phone-app';
import { PromoCodes } from './start/promo-codes';
import { Visitor } from './visitor';

/** The frame around every page, and what the client does once when it starts. */
@Component({
  selector: 'app-root',
  imports: [
    ConsumerHeaderComponent,
    FleetHeaderComponent,
    FooterComponent,
    FullPageSpinnerComponent,
    MessageModalComponent,
    NotificationBannerComponent,
    RouterOutlet,
    SideMenuComponent,
  ],
  templateUrl: './app-root.component.html',
  styleUrl: './app-root.component.scss',
  host: {
    '[class.with-banner]': 'bannerNeedsRoom()',
    '[class.without-header]': 'headerIsHidden()',
    '[style.--vidadi-banner-height]': "bannerService.height() + 'px'",
  },
})
export class AppRootComponent {
  private readonly router = inject(Router);
  protected readonly bannerService = inject(BannerService);
  private readonly constantsService = inject(ConstantsService);
  private readonly promoCodes = inject(PromoCodes);
  protected readonly visitor = inject(Visitor);
  protected readonly currentPage = inject(CurrentPage);

  protected readonly menu = linkedSignal({ source: this.currentPage.address, computation: () => false });
  protected readonly constantsMissing = signal(false);
  protected readonly navigating = computed(() => this.router.currentNavigation() !== null);
  protected readonly showHeaderFooter = computed(() => !this.currentPage.isFrameless());
  protected readonly headerIsHidden = computed(() => !this.showHeaderFooter() && !this.visitor.isFleetUser());
  protected readonly bannerNeedsRoom = computed(
    () => this.bannerService.needsRoom() && this.showHeaderFooter(),
  );

  constructor() {
    inject(Angulartics2GoogleTagManager).startTracking();
    inject(Angulartics2Facebook).startTracking();
    this.constantsService.init().subscribe((loaded) => this.constantsMissing.set(!loaded));

    joinPhoneApp();
    void checkBrowser();
    followNavigations();
    leaveWithUser();

    inject(ActivatedRoute)
      .queryParamMap.pipe(takeUntilDestroyed())
      .subscribe((parameters) => {
        const code = parameters.get('promo');
        if (code) this.promoCodes.keep(code);
      });
    effect(() => this.promoCodes.redeem(this.visitor.loggedIn(), this.visitor.user()));
  }
}
