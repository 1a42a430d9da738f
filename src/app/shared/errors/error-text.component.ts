/*
 * Lays out the text that the error displays share: header, message, a sentence for the code,
 * projected content, and the contact line. The general text replaces a missing message only if the
 * response code is 0 or missing as well. Content in the login slot is rendered inside the sentence
 * about an existing account, and the remaining content follows the sentences.
 */
import { Component, inject, input, ViewEncapsulation } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { NOT_A_CUSTOMER } from '../../core/session/sign-in-result';
import { SETTINGS } from '../../core/settings';
import type { ErrorRecord } from './error-record';

/** What all error displays say, around what each of them adds. */
@Component({
  selector: 'app-error-text',
  template: `
    @if (error().header) {
      <p class="error-header">
        <strong>{{ error().header }}</strong>
      </p>
    }
    @if (error().message) {
      <p [innerHTML]="error().message"></p>
    } @else if (!error().responseCode) {
      <p>Uh oh! Something went wrong! Please try again!</p>
    }
    @switch (explainedCode()) {
      @case (notACustomer) {
        <p>Admin credentials can't be used to login to the website.</p>
      }
      @case (codes.ACCESS_DENIED) {
        <p>Invalid username or password</p>
      }
      @case (codes.ACCOUNT_EXISTS) {
        <p>A user already exists with this email address. <ng-content select="[slot=login]" /></p>
      }
    }
    <ng-content />
    @if (showContactInfo()) {
      <p>
        You can call our office at
        <a [href]="'tel:+1' + supportPhone.replaceAll('-', '')">{{ supportPhone }}</a>
        for immediate assistance.
      </p>
    }
  `,
  styles: `
    app-error-text {
      display: block;
      overflow-wrap: anywhere;

      a,
      .link {
        color: inherit;
      }

      a[href^='tel:'] {
        white-space: nowrap;
      }

      > .error-header {
        color: var(--mat-sys-error);
      }

      > p {
        margin-bottom: var(--vidadi-space-s);
      }

      > :last-child {
        margin-bottom: 0;
      }
    }
  `,
  // What the displays and their hosts put inside is set like the rest.
  encapsulation: ViewEncapsulation.None,
})
export class ErrorTextComponent {
  /**
   * The template shows the number as it is, but removes its dashes and puts +1 in front for the
   * link.
   */
  protected readonly supportPhone = inject(SETTINGS).supportPhone;
  protected readonly codes = RESPONSE_CODE;
  protected readonly notACustomer = NOT_A_CUSTOMER;

  readonly error = input.required<ErrorRecord>();
  /**
   * Separate from the record's responseCode, so that a display can pass 0 to drop the sentence
   * while the record's own code still holds back the general text.
   */
  readonly explainedCode = input<number>();
  readonly showContactInfo = input(true);
}
