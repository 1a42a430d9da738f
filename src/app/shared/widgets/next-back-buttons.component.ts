import { booleanAttribute, Component, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';

/** The way on and the way back of a form's step, in reach while the form scrolls. "Next" submits the form. */
@Component({
  selector: 'app-next-back-buttons',
  imports: [MatButton],
  template: `
    <button matButton="outlined" type="button" (click)="clickBackButton.emit()">Back</button>
    <button matButton="filled" type="submit" class="accent" [disabled]="disabled()">
      {{ nextText() || 'Next' }}
    </button>
  `,
  styles: `
    :host {
      position: sticky;
      bottom: 0;
      z-index: 1;
      padding-block: var(--vidadi-space-s) max(var(--vidadi-space-s), env(safe-area-inset-bottom));
      background: var(--vidadi-ground);
    }
  `,
  host: { class: 'button-row' },
})
export class NextBackButtonsComponent {
  readonly nextText = input<string | null>();
  readonly disabled = input(false, { transform: booleanAttribute });
  readonly clickBackButton = output();
}
