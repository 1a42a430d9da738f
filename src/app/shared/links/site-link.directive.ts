import { computed, Directive, inject, input } from '@angular/core';
import { SETTINGS } from '../../platform/settings';

/** Makes a link lead to a page of the public web site (for an address such as "/terms") or to another site. */
@Directive({
  selector: 'a[appSiteLink]',
  host: { '[attr.href]': 'address()', '[attr.target]': 'window()' },
})
export class SiteLinkDirective {
  private readonly settings = inject(SETTINGS);

  readonly href = input.required<string>();
  readonly target = input<string>();

  protected readonly address = computed(() =>
    this.href().startsWith('/') ? this.settings.publicSiteUrl + this.href() : this.href(),
  );
  // In the phone app the site would otherwise replace the client, and the user could not come back.
  protected readonly window = computed(() => (this.settings.app ? '_blank' : this.target()));
}
