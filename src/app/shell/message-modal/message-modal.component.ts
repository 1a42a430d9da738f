/*
 * Opens a native modal dialog after the first render and keeps the page from scrolling as long as
 * the component exists. The OK button records the click and closes the dialog. The parent learns
 * of it from the dialog's close event, which the template turns into clickOkEvent.
 */
import {
  afterNextRender,
  Component,
  DestroyRef,
  ElementRef,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { MatButton } from '@angular/material/button';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { toggleScrolling } from '../../core/utilities/page';

/** Shows a message that the user has to confirm. It covers the page until its parent component removes it. */
@Component({
  selector: 'app-message-modal',
  imports: [MatButton],
  template: `
    <dialog
      #dialog
      closedby="none"
      aria-labelledby="message-header"
      (cancel)="$event.preventDefault()"
      (close)="!dialog.open && clickOkEvent.emit()"
    >
      <h2 id="message-header">{{ messageHeader() }}</h2>
      @if (messageContent()) {
        <p>{{ messageContent() }}</p>
      }
      <ng-content />
      <button matButton="filled" type="button" autofocus (click)="clickOk()">OK</button>
    </dialog>
  `,
  styleUrl: './message-modal.component.scss',
})
export class MessageModalComponent {
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly dialog = viewChild.required<ElementRef<HTMLDialogElement>>('dialog');

  readonly messageHeader = input.required<string>();
  readonly messageContent = input('');
  readonly clickOkEvent = output();

  constructor() {
    // The required view query throws if it is read before the template has been rendered.
    afterNextRender(() => this.dialog().nativeElement.showModal());
    toggleScrolling(false);
    // Bound to the removal and not to the OK button, so the page scrolls again even if the parent
    // removes an unconfirmed message.
    inject(DestroyRef).onDestroy(() => toggleScrolling(true));
  }

  protected clickOk(): void {
    this.eventTrackingService.trackClickEvent('message-modal', 'click', USER_EVENT_TYPE.CLICK_MESSAGE_OK);
    // Nothing is emitted here, because the close event follows later.
    this.dialog().nativeElement.close();
  }
}
