import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectorRef,
  Component,
  computed,
  effect,
  inject,
  linkedSignal,
  onIdle,
  signal,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { Meta } from '@angular/platform-browser';
import { ActivatedRoute, Router, RouterOutlet } from '@angular/router';
import { Angulartics2Facebook, Angulartics2GoogleTagManager } from 'angulartics2';
import { map, timer } from 'rxjs';
import { followSessions } from '../core/session/leave-with-user';
import { RoleService } from '../core/session/role.service';
import { detectMarket } from '../core/user/detect-market';
import { PromoCodes } from '../core/user/promo-codes';
import { seconds } from '../core/utilities/dates';
import { loadedCode } from '../core/utilities/loaded-code';
import { Presses } from '../core/utilities/presses';
import { consoleLog } from '../platform/log';
import { loadTrackers } from '../platform/analytics/trackers';
import { FullPageSpinnerComponent } from '../shared/spinners/full-page-spinner.component';
import { RefreshButtonComponent } from '../shared/widgets/refresh-button.component';
import { BannerService } from './banner/banner.service';
import { NotificationBannerComponent } from './banner/notification-banner.component';
import { CurrentPage } from './current-page';
import { FleetHeaderComponent } from './fleet-header/fleet-header.component';
import { FooterComponent } from './footer/footer.component';
import { ConsumerHeaderComponent } from './header/consumer-header.component';
import { MessageModalComponent } from './message-modal/message-modal.component';
import { SideMenuComponent } from './side-menu/side-menu.component';
import { checkBrowser } from './start/browser-check';
import { showWaitingNotes } from './start/waiting-notes';
import { followFailedPages, refreshAdvice } from './start/failed-pages';
import { loadMissingConstants } from './start/missing-constants';
import { followNavigations } from './start/navigation-notes';
import { focusHeading, leadToHeadings } from './start/page-headings';
import { joinPhoneApp } from './start/phone-app';
import { tellInDialog } from './start/tell-in-dialog';
import { PresentUser } from './present-user';

/** Nobody notices a wait this short, and most pages open within it. In milliseconds. */
const UNNOTICED = 300;

/** Shows the frame around every page, and starts what the client does only once. */
@Component({
  selector: 'app-root',
  imports: [
    ConsumerHeaderComponent,
    FleetHeaderComponent,
    FooterComponent,
    FullPageSpinnerComponent,
    MessageModalComponent,
    NgTemplateOutlet,
    NotificationBannerComponent,
    RefreshButtonComponent,
    RouterOutlet,
    SideMenuComponent,
  ],
  templateUrl: './app-root.component.html',
  styleUrl: './app-root.component.scss',
  host: {
    '[class.with-banner]': 'bannerNeedsRoom()',
    '[class.without-header]': 'headerIsHidden()',
    '[style.--vidadi-banner-height]': "bannerHeight() + 'px'",
  },
})
export class AppRootComponent {
  private readonly router = inject(Router);
  private readonly changeDetector = inject(ChangeDetectorRef);
  private readonly bannerService = inject(BannerService);
  private readonly promoCodes = inject(PromoCodes);
  private readonly roleService = inject(RoleService);
  protected readonly presentUser = inject(PresentUser);
  protected readonly currentPage = inject(CurrentPage);

  protected readonly menu = linkedSignal({ source: this.currentPage.address, computation: () => false });
  private readonly navigating = computed(() => this.router.currentNavigation() !== null);
  /** The next page takes long to open. */
  protected readonly isWaiting = signal(false);
  protected readonly showHeaderFooter = computed(() => !this.currentPage.isFrameless());
  protected readonly headerIsHidden = computed(
    () => !this.showHeaderFooter() && !this.presentUser.isFleetUser(),
  );
  protected readonly bannerNeedsRoom = computed(
    () => this.bannerService.needsRoom() && this.showHeaderFooter(),
  );
  /**
   * If a banner may still appear at the bottom of the window, its height counts as well, so that nothing moves up then.
   */
  protected readonly bannerHeight = computed(() => {
    const isExpectedBelow = this.bannerService.needsRoom() && !this.showHeaderFooter();
    return this.bannerService.height() || (isExpectedBelow ? 48 : 0);
  });

  protected readonly bannerIsDue = toSignal(timer(seconds(3)).pipe(map(() => true)), { initialValue: false });

  private readonly isIdle = signal(false);
  protected readonly sideMenuLoaded = loadedCode(
    () => this.isIdle() || this.menu(),
    () => import('./side-menu/side-menu.component'),
    () => this.menu.set(false),
  );
  protected readonly fleetHeaderLoaded = loadedCode(
    () => this.presentUser.isFleetUser(),
    () => import('./fleet-header/fleet-header.component'),
  );

  /** Says what the visitor can do about something that could not be loaded. */
  protected readonly advice = signal('');
  protected readonly refreshAdvice = refreshAdvice;
  protected readonly shownAdvice = computed(() =>
    this.navigating() || this.currentPage.isMaintenance() ? '' : this.advice(),
  );

  constructor() {
    inject(Angulartics2GoogleTagManager).startTracking();
    inject(Angulartics2Facebook).startTracking();
    loadTrackers();
    const brandColor = getComputedStyle(document.documentElement).getPropertyValue('--mat-sys-primary');
    inject(Meta).updateTag({ name: 'theme-color', content: brandColor });
    effect((onCleanup) => {
      this.isWaiting.set(false);
      if (!this.navigating() || this.roleService.question()) return;
      const timer = setTimeout(() => this.isWaiting.set(true), UNNOTICED);
      onCleanup(() => clearTimeout(timer));
    });
    effect(() => {
      // What failed because of a maintenance can be had afterwards.
      this.currentPage.isMaintenance();
      this.advice.set('');
    });
    loadMissingConstants((advice) => this.advice.set(advice));

    void detectMarket();
    joinPhoneApp();
    checkBrowser().catch(consoleLog);
    inject(Presses);
    followNavigations();
    leadToHeadings();
    showWaitingNotes();
    followSessions(tellInDialog());
    followFailedPages((advice) => this.advice.set(advice));
    void onIdle().then(() => this.isIdle.set(true));
    // The page after the home page needs these routes.
    void onIdle().then(() => import('./app.routes').catch(() => undefined));

    inject(ActivatedRoute)
      .queryParamMap.pipe(takeUntilDestroyed())
      .subscribe((parameters) => {
        const code = parameters.get('promo');
        if (code) this.promoCodes.offer(code);
      });
    effect(() => {
      this.presentUser.loggedIn();
      this.presentUser.user();
      // Promo codes that got no answer are sent again with the next page.
      if (this.promoCodes.isUnanswered()) this.currentPage.address();
      untracked(() => this.promoCodes.followUser());
    });
  }

  /** Fills in the new page at once. Otherwise the browser may draw it empty before, and everything jumps. */
  protected showPage(): void {
    this.changeDetector.detectChanges();
  }

  /**
   * Moves the focus without following the link: its fragment would replace that of the page, which names a step there.
   */
  protected skipHeader(click: Event): void {
    click.preventDefault();
    focusHeading();
  }
}
