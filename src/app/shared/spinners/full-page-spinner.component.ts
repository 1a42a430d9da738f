import { afterRenderEffect, booleanAttribute, Component, ElementRef, inject, input } from '@angular/core';
import { VidadiSpinnerComponent } from './vidadi-spinner.component';

/** Covers the whole window for as long as its host places it and doesn't hide it. */
@Component({
  selector: 'app-full-page-spinner',
  imports: [VidadiSpinnerComponent],
  template: `
    <h2><ng-content /></h2>
    <app-vidadi-spinner diameter="150" />
  `,
  styleUrl: './full-page-spinner.component.scss',
  host: { popover: 'manual', role: 'status', '[class.opaque]': 'opaque()', '[hidden]': 'hidden()' },
})
export class FullPageSpinnerComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly opaque = input(false, { transform: booleanAttribute });

  readonly hidden = input(false, { transform: booleanAttribute });

  constructor() {
    // Dialogs are in the browser's top layer, where whatever came last covers the rest.
    afterRenderEffect(() => {
      const shown = !this.hidden();
      if ('togglePopover' in this.element) this.element.togglePopover(shown);
    });
  }
}
