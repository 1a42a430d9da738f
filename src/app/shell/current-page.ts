import { Location } from '@angular/common';
import { computed, inject, Service } from '@angular/core';
import { Router } from '@angular/router';

/** Knows the address of the open page, and which frame this page has. */
@Service()
export class CurrentPage {
  private readonly router = inject(Router);
  private readonly firstAddress = inject(Location).path(true);

  readonly address = computed(
    () => this.router.lastSuccessfulNavigation()?.finalUrl?.toString() ?? this.firstAddress,
  );
  /** The maintenance page covers the whole window, including dialogs and menus. */
  readonly isMaintenance = computed(() => this.address() === '/site-maintenance');
  /** The page is shown without header and footer. */
  readonly isFrameless = computed(
    () => ['', '/'].includes(this.address()) || /^\/pyrelle\b/.test(this.address()) || this.isMaintenance(),
  );
  readonly isBookingFlow = computed(() => this.address().split('#')[0] === '/book');
}
