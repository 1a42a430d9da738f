/*
 * Shows the message for an unserved area with a button that subscribes the visitor to a
 * notification. A click sends the address and zip from the inputs, and the response code decides
 * between the thanks and an error text. Each request that gets this far is also tracked, with its
 * result.
 */
import { afterNextRender, Component, ElementRef, inject, input, model, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { replyOf } from '../../core/requests/reply-of';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { pageEvent } from '../../core/tracking/page-event';
import { ErrorComponent } from '../../shared/errors/error.component';
import { VidadiMessageComponent } from '../../shared/messages/vidadi-message.component';
import { EnrolmentRequests } from './enrolment-requests';

/**
 * Used for each code other than success and the one that `subscribe` reads as an existing
 * subscription.
 */
const NOT_SAVED = 'Uh oh! We had trouble saving your notification request. Please try again!';

/** Tells a visitor that we don't serve their area yet, and offers to notify them when we do. */
@Component({
  selector: 'app-not-served',
  imports: [ErrorComponent, MatButton, VidadiMessageComponent],
  template: `
    <app-vidadi-message
      role="alert"
      message="We're sorry, we haven't quite made it to your zip code yet. If you'd like, we can let you know when we add your location to our service area."
    />
    @if (error(); as message) {
      <app-error [errorMessage]="message" />
    }
    @if (subscribed()) {
      <p role="status">
        <strong>Thanks! We'll let you know when we are servicing your zip code!</strong>
      </p>
    } @else {
      <button matButton="outlined" type="button" [disabled]="busy()" (click)="subscribe()">
        Let Me Know!
      </button>
    }
  `,
  host: { class: 'stack' },
})
export class NotServedComponent {
  private readonly requests = inject(EnrolmentRequests);
  private readonly eventTrackingService = inject(EventTrackingService);

  readonly email = input.required<string>();
  readonly zip = input.required<string>();
  /** The name of the page in the log. */
  readonly log = input.required<string>();
  /**
   * A model, so the parent can bind it both ways and keep the thanks on show when the component is
   * created again.
   */
  readonly subscribed = model(false);

  protected readonly busy = signal(false);
  /**
   * An empty text hides the error element.
   */
  protected readonly error = signal('');

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // The element has its size only after rendering. With "nearest" the page doesn't move if the
    // message is already in view.
    afterNextRender({ read: () => element.scrollIntoView({ block: 'nearest' }) });
  }

  protected async subscribe(): Promise<void> {
    // The button is disabled only with the next rendering, so a quick second click is stopped
    // here.
    if (this.busy()) return;
    this.busy.set(true);
    this.error.set('');
    // The zip travels in `adWord`.
    const request = { email: this.email(), ipAddress: '0.0.0.0', channel: 100, adWord: this.zip() };
    const { responseCode } = await replyOf(this.requests.subscribe(request));
    this.busy.set(false);

    const isSaved = responseCode === RESPONSE_CODE.SUCCESS;
    // Also set to false after a failure, which keeps the button there for another try.
    this.subscribed.set(isSaved);
    if (responseCode === RESPONSE_CODE.UNEXPECTED_ERROR) this.error.set('This email has already subscribed!');
    else if (!isSaved) this.error.set(NOT_SAVED);
    // Runs after failures too, and logs the same request object that was sent.
    this.eventTrackingService.trackEvent(
      pageEvent(
        USER_EVENT_TYPE.NOTIFY_ME_WHEN_IN_ZIP,
        this.log(),
        isSaved ? 'success' : 'error',
        this.requests.subscribe,
        request,
      ),
    );
  }
}
