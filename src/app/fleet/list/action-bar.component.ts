import { afterNextRender, Component, DestroyRef, ElementRef, inject, ViewEncapsulation } from '@angular/core';

/** The actions for a list and its selected entries. It stays in view however long the list is. */
@Component({
  selector: 'app-action-bar',
  template: `<ng-content />`,
  styleUrl: './action-bar.component.scss',
  // The buttons are its host's.
  encapsulation: ViewEncapsulation.None,
  host: { class: 'compact', role: 'group' },
})
export class ActionBarComponent {
  constructor() {
    const bar = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const { style } = bar.ownerDocument.body;
    const destroyRef = inject(DestroyRef);
    // With large text, or much of it, the buttons take several lines.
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
