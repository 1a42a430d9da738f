/*
 * Maps a status to an icon and uses the same status as the CSS class that colours it.
 */
import { Component, computed, input } from '@angular/core';
import { faCheck } from '@fortawesome/free-solid-svg-icons/faCheck';
import { faTriangleExclamation } from '@fortawesome/free-solid-svg-icons/faTriangleExclamation';
import { faXmark } from '@fortawesome/free-solid-svg-icons/faXmark';
import { IconComponent } from '../../shared/widgets/icon.component';

const icons = { ugly: faXmark, bad: faTriangleExclamation, good: faCheck };

/** Shows the state of an inspected point: a green check mark, a yellow triangle or a red cross. */
@Component({
  selector: 'app-status-mark',
  imports: [IconComponent],
  template: `<app-icon [icon]="icon()" [class]="status()" />`,
  styles: `
    .ugly {
      color: var(--mat-sys-error);
    }

    .bad {
      color: var(--vidadi-warning);
    }

    .good {
      color: var(--vidadi-success);
    }
  `,
})
export class StatusMarkComponent {
  /**
   * The type comes from the keys of icons, so "na" is not accepted and callers must leave the mark
   * out for it. A new state needs an icon above and a colour rule of the same name.
   */
  readonly status = input.required<keyof typeof icons>();

  protected readonly icon = computed(() => icons[this.status()]);
}
