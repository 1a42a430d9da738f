import { afterNextRender, Component, DestroyRef, ElementRef, inject, ViewEncapsulation } from '@angular/core';

/** The bar with the buttons for a list and its selected entries. It stays in view however long the list is. */
@Component({
  selector: 'app-action-bar',
  template: `<ng-content />`,
  styleUrl: './action-bar.component.scss',
  // The styles also apply to the buttons, which belong to the host.
  encapsulation: ViewEncapsulation.None,
  host: { class: 'compact', role: 'group' },
})
export class ActionBarComponent {
  constructor() {
    const bar = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const { style } = bar.ownerDocument.body;
    const destroyRef = inject(DestroyRef);
    // The bar becomes higher when its buttons need several lines, for instance with large text.
    afterNextRender(() => {
      const observer = new ResizeObserver(() =>
        style.setProperty('--vidadi-bar-height', `${bar.offsetHeight}px`),
      );
      observer.observe(bar);
      destroyRef.onDestroy(() => {
        observer.disconnect();
        style.removeProperty('--vidadi-bar-height');
      });
    });
  }
}
