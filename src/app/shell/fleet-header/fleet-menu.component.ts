/*
 * Holds the state of an overlay menu with a main list and three submenus. The parent and this
 * component share the open state through a two-way binding, and the choice of submenu is derived
 * from it, so each opening begins at the main list. The template gets its icons and the address of
 * the booking page from here.
 */
import { Location, NgTemplateOutlet } from '@angular/common';
import { Component, inject, input, linkedSignal, model } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { faBell } from '@fortawesome/free-solid-svg-icons/faBell';
import { faCalendarDays } from '@fortawesome/free-solid-svg-icons/faCalendarDays';
import { faCar } from '@fortawesome/free-solid-svg-icons/faCar';
import { faChevronRight } from '@fortawesome/free-solid-svg-icons/faChevronRight';
import { faCircleChevronLeft } from '@fortawesome/free-solid-svg-icons/faCircleChevronLeft';
import { faCircleUser } from '@fortawesome/free-solid-svg-icons/faCircleUser';
import { faFileInvoiceDollar } from '@fortawesome/free-solid-svg-icons/faFileInvoiceDollar';
import { faHouse } from '@fortawesome/free-solid-svg-icons/faHouse';
import { faListCheck } from '@fortawesome/free-solid-svg-icons/faListCheck';
import { faRightFromBracket } from '@fortawesome/free-solid-svg-icons/faRightFromBracket';
import { faThumbsUp } from '@fortawesome/free-solid-svg-icons/faThumbsUp';
import { faTruckPickup } from '@fortawesome/free-solid-svg-icons/faTruckPickup';
import { faUsers } from '@fortawesome/free-solid-svg-icons/faUsers';
import { faWrench } from '@fortawesome/free-solid-svg-icons/faWrench';
import { SiteLinkDirective } from '../../shared/links/site-link.directive';
import { IconComponent } from '../../shared/widgets/icon.component';
import { OverlayMenuComponent } from '../overlay-menu/overlay-menu.component';

/** The main list, the service center, the management console and the account. */
type Submenu = '' | 'sc' | 'mc' | 'ac';

/** Shows the navigation of fleet users where the header has no room for it. */
@Component({
  selector: 'app-fleet-menu',
  imports: [IconComponent, MatButton, NgTemplateOutlet, OverlayMenuComponent, RouterLink, SiteLinkDirective],
  templateUrl: './fleet-menu.component.html',
  styleUrl: './fleet-menu.component.scss',
})
export class FleetMenuComponent {
  readonly isMaster = input(false);
  /**
   * Being a model, it reports back to a parent that binds it both ways, so closing the menu in
   * here also updates the parent's value.
   */
  readonly open = model(false);

  /**
   * Writable, so that a submenu can be chosen while the menu is open, yet computed again when the
   * open state changes.
   */
  protected readonly submenu = linkedSignal<boolean, Submenu>({
    source: this.open,
    // Closing keeps the last list rather than switching to the main one. For example, a menu
    // closed at 'mc' still holds 'mc', and only the next opening sets it to ''. There is no
    // previous value at the first computation, hence the fallback.
    computation: (open, previous) => (open ? '' : (previous?.value ?? '')),
  });

  /** A plain link, which loads the client anew, because a booking has to start from the beginning. */
  protected readonly bookingPage = inject(Location).prepareExternalUrl('/book');

  protected readonly icons = {
    account: faCircleUser,
    appointments: faCalendarDays,
    back: faCircleChevronLeft,
    home: faHouse,
    invoices: faFileInvoiceDollar,
    logOut: faRightFromBracket,
    management: faListCheck,
    more: faChevronRight,
    notifications: faBell,
    roadside: faTruckPickup,
    service: faWrench,
    thumbsUp: faThumbsUp,
    users: faUsers,
    vehicles: faCar,
  };

  protected close(): void {
    this.open.set(false);
  }
}
