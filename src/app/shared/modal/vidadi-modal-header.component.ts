/*
 * Draws a dialog's title, an optional icon and a close button. Title and icon are models that the
 * opener sets on the instance, either as plain values or as functions, which are resolved here
 * before the template reads them.
 */
import { Component, computed, model } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatDialogClose, MatDialogTitle } from '@angular/material/dialog';
import type { IconDefinition } from '@fortawesome/free-solid-svg-icons';
import { faXmark } from '@fortawesome/free-solid-svg-icons/faXmark';
import { IconComponent } from '../widgets/icon.component';

@Component({
  selector: 'app-vidadi-modal-header',
  imports: [IconComponent, MatDialogClose, MatDialogTitle, MatIconButton],
  template: `
    @if (shownIcon(); as icon) {
      <app-icon class="icon" [icon]="icon" />
    }
    <h2 mat-dialog-title>{{ shownTitle() }}</h2>
    <button matIconButton mat-dialog-close aria-label="Close">
      <app-icon [icon]="icons.close" />
    </button>
  `,
  styleUrl: './vidadi-modal-header.component.scss',
})
export class VidadiModalHeaderComponent {
  protected readonly icons = { close: faXmark };

  // Pass a function if the value changes with the content. It is called again whenever a signal that it reads changes.
  readonly icon = model<IconDefinition | (() => IconDefinition)>();
  readonly title = model<string | (() => string)>('');

  /**
   * Undefined stays undefined, and the template then leaves the icon out.
   */
  protected readonly shownIcon = computed(() => currentOf(this.icon()));
  protected readonly shownTitle = computed(() => currentOf(this.title()));
}

/**
 * None of the allowed plain values is a function, so typeof separates the two cases reliably. A
 * signal counts as a function, too.
 */
function currentOf<Value extends string | IconDefinition | undefined>(value: Value | (() => Value)): Value {
  return typeof value === 'function' ? value() : value;
}
