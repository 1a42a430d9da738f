/*
 * Turns presses of the two buttons into events and keeps no state, so the parent decides what
 * saving or cancelling does.
 */
import { booleanAttribute, Component, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';

/** The two buttons that close an editor within the page. */
@Component({
  selector: 'app-save-cancel-summary-buttons',
  imports: [MatButton],
  template: `
    <button matButton="outlined" type="button" (click)="cancelled.emit()">Cancel</button>
    @if (showSaveButton()) {
      <button matButton="filled" class="accent" type="button" [disabled]="!canSave()" (click)="save.emit()">
        Save
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      justify-content: end;
      gap: var(--vidadi-space);
    }
  `,
})
export class SaveCancelSummaryButtonsComponent {
  /**
   * With this transform, the bare attribute counts as true and the text "false" as false. Without
   * "Save", "Cancel" is the one button left.
   */
  readonly showSaveButton = input(true, { transform: booleanAttribute });
  readonly canSave = input(true, { transform: booleanAttribute });
  readonly cancelled = output();
  readonly save = output();
}
