/*
 * Draws the message, the action text and the icon inside one button. The component has no output:
 * a click bubbles up from the button to the host element.
 */
import { Component, input } from '@angular/core';
import type { IconDefinition } from '@fortawesome/free-solid-svg-icons';
import { IconComponent } from '../widgets/icon.component';
import { FormattedTextDirective } from '../widgets/formatted-text.directive';

/** A notice that is a single large button. Its host listens for the click. */
@Component({
  selector: 'app-actionable-notification',
  imports: [FormattedTextDirective, IconComponent],
  template: `
    <button type="button">
      <span class="message" [class]="notificationColor()">
        <span class="dot"></span>
        <span [appFormattedText]="notificationMessage()"></span>
      </span>
      <span class="action">
        {{ actionText() }}
        <app-icon [icon]="actionIcon()" />
      </span>
    </button>
  `,
  styleUrl: './actionable-notification.component.scss',
})
export class ActionableNotificationComponent {
  /** The text can contain markup. */
  readonly notificationMessage = input.required<string>();
  /**
   * Becomes a class beside "message", which stays. Without a value, no colour class is added.
   */
  readonly notificationColor = input<'primary' | 'warn'>();
  readonly actionText = input('');
  /**
   * Required, because the template draws the icon unconditionally.
   */
  readonly actionIcon = input.required<IconDefinition>();
}
