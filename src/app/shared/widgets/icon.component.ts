import { Component, computed, input } from '@angular/core';
import type { IconDefinition } from '@fortawesome/free-solid-svg-icons';

/**
 * Shows an icon of the free packs, as high as the text around it. Screen readers skip it, unless its host gives it a
 * role.
 */
@Component({
  selector: 'app-icon',
  template: `<svg aria-hidden="true" [attr.viewBox]="viewBox()"><path [attr.d]="path()" /></svg>`,
  styles: `
    /* :where() lets buttons override the size of their icon. */
    :where(svg) {
      display: inline-block;
      box-sizing: content-box;
      width: 1.25em;
      height: 1em;
      overflow: visible;
      vertical-align: -0.125em;
      fill: currentColor;
    }
  `,
  host: { '[style.font-size.em]': 'size()' },
})
export class IconComponent {
  readonly icon = input.required<IconDefinition>();
  /** The icon is this many times as high as the text. */
  readonly size = input<'2' | '3'>();

  protected readonly viewBox = computed(() => {
    const [width, height] = this.icon().icon;
    return `0 0 ${width} ${height}`;
  });
  protected readonly path = computed(() => this.icon().icon[4]);
}
