import {
  afterRenderEffect,
  booleanAttribute,
  Component,
  computed,
  contentChild,
  ElementRef,
  inject,
  input,
  model,
  untracked,
  ViewEncapsulation,
} from '@angular/core';
import { RouterLink } from '@angular/router';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { NOT_A_CUSTOMER } from '../../core/session/sign-in-result';
import { Presses } from '../../core/utilities/presses';
import { SETTINGS } from '../../platform/settings';
import { RefreshButtonComponent } from '../widgets/refresh-button.component';
import { takeLostFocus } from '../widgets/takes-focus.directive';
import type { ErrorRecord } from './error-record';
import { TryAgainComponent } from './try-again.component';
import { FormattedTextDirective } from '../widgets/formatted-text.directive';

/**
 * Shows an error in a page or in a dialog. Its host passes the whole record as `error`, or the parts one by one. The
 * answer to a press comes into view, wherever the button stands. An error with an `<app-try-again>` has appeared by
 * itself, and moves nothing.
 */
@Component({
  selector: 'app-error',
  imports: [FormattedTextDirective, RefreshButtonComponent, RouterLink],
  template: `
    @let shown = shownError();
    @if (shown.header) {
      <p class="error-header">
        <strong>{{ shown.header }}</strong>
      </p>
    }
    @if (shown.message) {
      <p [appFormattedText]="shown.message"></p>
    } @else if (!shown.responseCode) {
      <p>Uh oh! Something went wrong! Please try again!</p>
    }
    @switch (shown.responseCode) {
      @case (notACustomer) {
        <p>Admin credentials can't be used to login to the website.</p>
      }
      @case (codes.ACCESS_DENIED) {
        <p>Invalid username or password</p>
      }
      @case (codes.ACCOUNT_EXISTS) {
        <p>A user already exists with this email address. <a routerLink="/login" rel="nofollow">Login</a></p>
      }
    }
    <ng-content />
    @if (offersRefresh() && shown.message?.includes('refresh the page')) {
      <app-refresh-button />
    }
    @if (showContactInfo()) {
      <p>
        You can call our office at
        <a [href]="'tel:+1' + supportPhone.replaceAll('-', '')">{{ supportPhone }}</a>
        for immediate assistance.
      </p>
    }
  `,
  styles: `
    app-error {
      display: block;
      overflow-wrap: anywhere;

      a,
      .link {
        color: inherit;
      }

      > .error-header {
        color: var(--mat-sys-error);
      }

      > :is(p, app-try-again) {
        margin-bottom: var(--vidadi-space-s);
      }

      > :last-child {
        margin-bottom: 0;
      }
    }
  `,
  host: { class: 'notice notice-error', role: 'alert', tabindex: '-1' },
  // The styles also apply to projected content.
  encapsulation: ViewEncapsulation.None,
})
export class ErrorComponent {
  protected readonly supportPhone = inject(SETTINGS).supportPhone;
  protected readonly codes = RESPONSE_CODE;
  protected readonly notACustomer = NOT_A_CUSTOMER;

  readonly error = model<ErrorRecord | null>();
  readonly errorHeader = input<string | null>();
  readonly errorMessage = input<string | null>();
  readonly errorResponseCode = input<number | string | null>();
  /** Set this to false where the host offers a better way. */
  readonly offersRefresh = input(true);
  readonly showContactInfo = input(true, { transform: booleanAttribute });

  protected readonly shownError = computed<ErrorRecord>(() => {
    const record = this.error();
    return {
      header: this.errorHeader() ?? record?.header,
      message: this.errorMessage() ?? record?.message,
      responseCode: Number(this.errorResponseCode() ?? record?.responseCode ?? 0),
    };
  });

  private readonly tryAgain = contentChild(TryAgainComponent);

  constructor() {
    const presses = inject(Presses);
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterRenderEffect({
      read: () => {
        // The same error may be shown again after another press.
        this.shownError();
        const appearsByItself = this.error()?.appearsByItself ?? !!untracked(this.tryAgain);
        // Whoever reads elsewhere on the page stays there with the keyboard, too.
        if (appearsByItself && !isInView(element)) return;
        takeLostFocus(element, { preventScroll: true });
        if (presses.any() && !appearsByItself) element.scrollIntoView({ block: 'nearest' });
      },
    });
  }
}

function isInView(element: HTMLElement): boolean {
  const { top, bottom } = element.getBoundingClientRect();
  return bottom > 0 && top < innerHeight;
}
