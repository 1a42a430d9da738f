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
  /** The home page and the maintenance page fill the window by themselves. */
  readonly isFrameless = computed(() => ['', '/', '/site-maintenance'].includes(this.address()));
  readonly isBookingFlow = computed(() => this.address().split('#')[0] === '/book');
}
