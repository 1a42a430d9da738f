import { Directive, inject } from '@angular/core';
import { SETTINGS } from '../../platform/settings';

/** Hides an element in the phone app. */
@Directive({ selector: '[hideInApp]', host: { '[class.display-none]': 'hidden' } })
export class HideInAppDirective {
  protected readonly hidden = inject(SETTINGS).app;
}
