/*
 * Keeps the state of a menu whose lists replace each other. The open state is shared with the
 * parent. The shown list is derived from it and from the sign-in state, but it can also be set,
 * and such a choice lasts until one of the two changes. The methods close the menu, and one of
 * them reports the start of a quote first.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, inject, linkedSignal, model } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { faArrowsRotate } from '@fortawesome/free-solid-svg-icons/faArrowsRotate';
import { faBell } from '@fortawesome/free-solid-svg-icons/faBell';
import { faBriefcase } from '@fortawesome/free-solid-svg-icons/faBriefcase';
import { faCalendarDays } from '@fortawesome/free-solid-svg-icons/faCalendarDays';
import { faCar } from '@fortawesome/free-solid-svg-icons/faCar';
import { faChevronLeft } from '@fortawesome/free-solid-svg-icons/faChevronLeft';
import { faChevronRight } from '@fortawesome/free-solid-svg-icons/faChevronRight';
import { faCircleQuestion } from '@fortawesome/free-solid-svg-icons/faCircleQuestion';
import { faCircleUser } from '@fortawesome/free-solid-svg-icons/faCircleUser';
import { faFileInvoiceDollar } from '@fortawesome/free-solid-svg-icons/faFileInvoiceDollar';
import { faGift } from '@fortawesome/free-solid-svg-icons/faGift';
import { faPhone } from '@fortawesome/free-solid-svg-icons/faPhone';
import { faRightFromBracket } from '@fortawesome/free-solid-svg-icons/faRightFromBracket';
import { faRightToBracket } from '@fortawesome/free-solid-svg-icons/faRightToBracket';
import { faStar } from '@fortawesome/free-solid-svg-icons/faStar';
import { faTruckFast } from '@fortawesome/free-solid-svg-icons/faTruckFast';
import { faTruckPickup } from '@fortawesome/free-solid-svg-icons/faTruckPickup';
import { faUserPlus } from '@fortawesome/free-solid-svg-icons/faUserPlus';
import { Angulartics2 } from 'angulartics2';
import { SETTINGS } from '../../platform/settings';
import { SiteLinkDirective } from '../../shared/links/site-link.directive';
import { IconComponent } from '../../shared/widgets/icon.component';
import { CurrentPage } from '../current-page';
import { OverlayMenuComponent } from '../overlay-menu/overlay-menu.component';
import { PresentUser } from '../present-user';

/**
 * The first member is the main list, and the others are the lists that can take its place.
 */
type Submenu = '' | 'towing' | 'prevalo' | 'account';

/** Shows the navigation of visitors and consumers where the header has no room for it. */
@Component({
  selector: 'app-side-menu',
  imports: [IconComponent, MatButton, NgTemplateOutlet, OverlayMenuComponent, RouterLink, SiteLinkDirective],
  templateUrl: './side-menu.component.html',
  styleUrl: './side-menu.component.scss',
})
export class SideMenuComponent {
  private readonly settings = inject(SETTINGS);
  private readonly analytics = inject(Angulartics2);
  protected readonly presentUser = inject(PresentUser);
  protected readonly currentPage = inject(CurrentPage);

  /**
   * Two-way, because the parent opens the menu and the menu also closes itself.
   */
  readonly open = model(false);

  /** The open list. The menu opens with the main one, and returns to it when somebody signs in or out. */
  protected readonly submenu = linkedSignal<unknown, Submenu>({
    // The array itself is not used. Reading both signals here is what makes a change of either one
    // compute the list again, so the sign-in state has to stay although the computation ignores
    // it.
    source: () => [this.open(), this.presentUser.loggedIn()],
    // A menu that closes keeps its list, and only an open one goes back to the main list. With
    // "towing" shown, closing leaves "towing" in place, and the next opening starts with the main
    // list. Before the first computation there is no previous value, hence the fallback.
    computation: (_, previous) => (this.open() ? '' : (previous?.value ?? '')),
  });

  protected readonly roadsidePhone = this.settings.roadsidePhone;
  protected readonly jobBoard = this.settings.jobBoardUrl;
  /**
   * A template reaches only members of its class, so the imported icons have to be offered through
   * a field.
   */
  protected readonly icons = {
    account: faCircleUser,
    appointments: faCalendarDays,
    back: faChevronLeft,
    fleets: faTruckFast,
    garage: faCar,
    help: faCircleQuestion,
    jobs: faBriefcase,
    login: faRightToBracket,
    more: faChevronRight,
    notifications: faBell,
    phone: faPhone,
    prevalo: faStar,
    quotes: faFileInvoiceDollar,
    rewards: faGift,
    signOut: faRightFromBracket,
    signUp: faUserPlus,
    switchAccount: faArrowsRotate,
    towing: faTruckPickup,
  };

  protected close(): void {
    this.open.set(false);
  }

  /**
   * Reports and closes only. The method doesn't navigate.
   */
  protected startQuote(): void {
    // The event is meant for visitors, so a signed-in user who starts a quote causes none. It has
    // to be decided before anything else changes the sign-in state.
    if (!this.presentUser.loggedIn()) this.analytics.eventTrack.next({ action: 'InitiateCheckout' });
    this.close();
  }
}
