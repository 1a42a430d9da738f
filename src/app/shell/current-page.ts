import { Location } from '@angular/common';
import { computed, inject, Service } from '@angular/core';
import { Router } from '@angular/router';

/** The page that shows, by its address: the frame around it differs. */
@Service()
export class CurrentPage {
  private readonly router = inject(Router);
  private readonly firstAddress = inject(Location).path(true);

  readonly address = computed(
    () => this.router.lastSuccessfulNavigation()?.finalUrl?.toString() ?? this.firstAddress,
  );
  /** It covers the whole window, whatever else is there. */
  readonly isMaintenance = computed(() => this.address() === '/site-maintenance');
  /** The page brings all that it shows, or nothing else is of use. */
  readonly isFrameless = computed(
    () => ['', '/'].includes(this.address()) || /^\/pyrelle\b/.test(this.address()) || this.isMaintenance(),
  );
  readonly isBookingFlow = computed(() => this.address().split('#')[0] === '/book');
}
