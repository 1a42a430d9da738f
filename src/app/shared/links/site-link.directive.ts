import { computed, Directive, inject, input } from '@angular/core';
import { SETTINGS } from '../../core/settings';

/** A link to a page of the public web site (an address such as "/terms") or to somebody else's site. */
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
  // Opened in place, a site would replace the client inside the phone app, which has no way back.
  protected readonly window = computed(() => (this.settings.app ? '_blank' : this.target()));
}
