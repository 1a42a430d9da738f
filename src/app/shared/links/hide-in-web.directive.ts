import { Directive, inject } from '@angular/core';
import { SETTINGS } from '../../platform/settings';

/** Shows an element only in the phone app. */
@Directive({ selector: '[vidadiHideInWeb]', host: { '[class.display-none]': 'hidden' } })
export class VidadiHideInWebDirective {
  protected readonly hidden = !inject(SETTINGS).app;
}
