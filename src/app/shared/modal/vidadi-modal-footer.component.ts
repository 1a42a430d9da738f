/*
 * Draws a single button whose text and state are models, so whoever opened the dialog can set them
 * on the instance.
 */
import { Component, computed, model, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { Condition, isMet } from './condition';

@Component({
  selector: 'app-vidadi-modal-footer',
  imports: [MatButton],
  template: `
    <button
      matButton="filled"
      type="button"
      class="accent"
      [disabled]="disabled()"
      (click)="buttonClick.emit()"
    >
      {{ buttonText() }}
    </button>
  `,
  host: { class: 'button-row' },
})
export class VidadiModalFooterComponent {
  readonly buttonText = model('');
  readonly buttonDisabled = model<Condition>(false);
  readonly buttonClick = output();

  /**
   * A condition given as a function runs inside this computed, so the signals it reads update the
   * button.
   */
  protected readonly disabled = computed(() => isMet(this.buttonDisabled()));
}
