import { Component, computed, inject, input, ViewEncapsulation } from '@angular/core';
import { IsActiveMatchOptions, RouterLink, RouterLinkActive } from '@angular/router';
import { faArrowsRotate } from '@fortawesome/free-solid-svg-icons/faArrowsRotate';
import { faBell } from '@fortawesome/free-solid-svg-icons/faBell';
import { faCircleUser } from '@fortawesome/free-solid-svg-icons/faCircleUser';
import { faFileInvoiceDollar } from '@fortawesome/free-solid-svg-icons/faFileInvoiceDollar';
import { faGift } from '@fortawesome/free-solid-svg-icons/faGift';
import { faThumbsUp } from '@fortawesome/free-solid-svg-icons/faThumbsUp';
import { UserService } from '../../core/user/user.service';
import { IconComponent } from '../../shared/widgets/icon.component';

/**
 * Shows what all pages of the account have in common: the links between them, and the title. It also styles what is
 * inside.
 */
@Component({
  selector: 'app-account-page',
  imports: [IconComponent, RouterLink, RouterLinkActive],
  template: `
    <nav aria-label="Your account">
      @for (page of pages(); track page.address) {
        <a
          ariaCurrentWhenActive="page"
          [routerLink]="page.address"
          [routerLinkActiveOptions]="samePath"
          routerLinkActive
        >
          <app-icon [icon]="page.icon" />
          {{ page.name }}
        </a>
      }
    </nav>
    <div class="stack in-order">
      <h1>{{ heading() }}</h1>
      <ng-content />
    </div>
  `,
  styleUrl: './account-page.component.scss',
  // These styles also apply to the rows that the pages project.
  encapsulation: ViewEncapsulation.None,
  host: { class: 'page' },
})
export class AccountPageComponent {
  /** Marks the open page in the menu, even if a link in an e-mail has added a query to its address. */
  protected readonly samePath: IsActiveMatchOptions = {
    paths: 'exact',
    queryParams: 'ignored',
    matrixParams: 'ignored',
    fragment: 'ignored',
  };

  private readonly user = inject(UserService).user;

  readonly heading = input.required<string>();

  protected readonly pages = computed(() => {
    const { fleet, master, overlord } = this.user();
    return [
      { address: '/account', name: 'Details', icon: faCircleUser },
      { address: '/notifications', name: 'Notifications', icon: faBell },
      ...(fleet ? [] : [{ address: '/discounts', name: 'Rewards', icon: faGift }]),
      { address: '/account/invoices', name: 'Invoices', icon: faFileInvoiceDollar },
      ...(fleet && master
        ? [{ address: '/account/approvallimits', name: 'Approval limits', icon: faThumbsUp }]
        : []),
      ...(overlord
        ? [{ address: '/account/switchaccount', name: 'Switch account', icon: faArrowsRotate }]
        : []),
    ];
  });
}
