import { afterNextRender, Component, computed, inject, Injector, model, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { Condition, isMet } from './condition';

@Component({
  selector: 'app-vidadi-modal-dual-button-footer',
  imports: [MatButton],
  template: `
    <button matButton="outlined" type="button" (click)="secondaryButtonClick.emit()">
      {{ secondaryButtonText() }}
    </button>
    <button matButton="filled" type="button" class="accent" [disabled]="disabled()" (click)="press($event)">
      {{ primaryButtonText() }}
    </button>
  `,
  host: { class: 'button-row' },
})
export class VidadiModalDualButtonFooterComponent {
  readonly secondaryButtonText = model('');
  readonly primaryButtonText = model('');
  readonly primaryButtonDisabled = model<Condition>(false);
  readonly secondaryButtonClick = output();
  readonly primaryButtonClick = output();

  private readonly injector = inject(Injector);
  private isPressed = false;

  protected readonly disabled = computed(() => isMet(this.primaryButtonDisabled()));

  /**
   * Ignores the second click of a double click, and keys that are pressed before the page shows the result of the first
   * press: the button may have changed from "Next" to "Book" by then.
   */
  protected press({ detail }: MouseEvent): void {
    if (detail > 1 || this.isPressed) return;
    this.isPressed = true;
    afterNextRender(() => (this.isPressed = false), { injector: this.injector });
    this.primaryButtonClick.emit();
  }
}
