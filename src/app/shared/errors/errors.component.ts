/*
 * Shows an error or a question in a box, using the merged record of its base class and the shared
 * text component. Unlike the card, it passes the record's own response code as the explained code,
 * so setting error to false does not remove the code's sentence.
 */
import { booleanAttribute, Component, input, output } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { ErrorDisplay } from './error-display';
import { ErrorTextComponent } from './error-text.component';

/** An error, or a question, in a box of its own; also the content of dialogs. */
@Component({
  selector: 'app-errors',
  imports: [ErrorTextComponent],
  template: `
    @let code = shownError().responseCode;
    <app-error-text [error]="shownError()" [explainedCode]="code" [showContactInfo]="showContactInfo()">
      <button slot="login" type="button" class="link" (click)="showLoginEvent.emit()">Login</button>
      @if (code === invalidValue && isInvalidPassword()) {
        <p>Please re-enter your password manually.</p>
      }
      <ng-content />
    </app-error-text>
  `,
  styleUrl: './error-display.scss',
  host: { class: 'notice notice-error', role: 'alert' },
})
export class ErrorsComponent extends ErrorDisplay {
  protected readonly invalidValue = RESPONSE_CODE.INVALID_VALUE;

  readonly showContactInfo = input(true, { transform: booleanAttribute });
  /**
   * Has an effect only together with the invalidValue code; either of them alone adds no
   * paragraph.
   */
  readonly isInvalidPassword = input(false, { transform: booleanAttribute });
  readonly showLoginEvent = output();
}
