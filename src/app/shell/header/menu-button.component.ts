/*
 * Draws the button for a menu and flips the open state, which it shares with the parent, at each
 * press. The same state goes to aria-expanded, and the styles turn the bars by that attribute, so
 * the look always agrees with what a screen reader is told. The outer bars move by 7px, the 5px
 * gap plus the 2px height of a bar, and so cross in the middle. Escape only ever closes.
 */
import { Component, input, model } from '@angular/core';

/** Three bars, which turn into a close mark while the menu is open. */
@Component({
  selector: 'app-menu-button',
  template: `
    <button
      type="button"
      aria-label="Menu"
      [attr.aria-expanded]="open()"
      [attr.aria-controls]="controls()"
      (click)="open.set(!open())"
      (keydown.escape)="open.set(false)"
    >
      <span></span>
      <span></span>
      <span></span>
    </button>
  `,
  styles: `
    button {
      display: grid;
      align-content: center;
      justify-items: center;
      gap: 5px;
      width: 44px;
      height: 44px;
      padding: 0;
      border: 0;
      background: none;
      cursor: pointer;
    }

    span {
      width: 22px;
      height: 2px;
      border-radius: 1px;
      background: var(--mat-sys-on-primary);
      transition:
        transform 0.3s ease-in-out,
        opacity 0.3s ease-in-out;

      @media (forced-colors: active) {
        background: ButtonText;
      }
    }

    [aria-expanded='true'] {
      :first-child {
        transform: translateY(7px) rotate(45deg);
      }

      :nth-child(2) {
        opacity: 0;
      }

      :last-child {
        transform: translateY(-7px) rotate(-45deg);
      }
    }
  `,
})
export class MenuButtonComponent {
  /**
   * The parent can set this too, and the bars then turn without a press.
   */
  readonly open = model(false);
  /** The id of the menu. */
  readonly controls = input.required<string>();
}
