import { Directive, inject } from '@angular/core';
import { SETTINGS } from '../../core/settings';

/** Shows an element in the phone app only. */
@Directive({ selector: '[vidadiHideInWeb]', host: { '[class.display-none]': 'hidden' } })
export class VidadiHideInWebDirective {
  protected readonly hidden = !inject(SETTINGS).app;
}
