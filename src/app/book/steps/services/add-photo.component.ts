/*
 * Passes the outcome of a photo upload on to the booking and to the host. A processed photo is
 * appended to the photos signal in BookingAnswers, so it outlives this component, while a refusal
 * goes into the two-way `error` model for the host. The button's own click handler only logs the
 * press; handling the file is left to the surrounding app-photo-upload, which also disables the
 * button while it is busy.
 */
import { Component, inject, input, model } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { faCamera } from '@fortawesome/free-solid-svg-icons/faCamera';
import { USER_EVENT_TYPE } from '../../../core/constants/user-event-type';
import type { ProcessedPhoto } from '../../../core/records/photo';
import { EventTrackingService } from '../../../core/tracking/event-tracking.service';
import type { ErrorRecord } from '../../../shared/errors/error-record';
import { PhotoUploadComponent } from '../../../shared/photos/photo-upload.component';
import { IconComponent } from '../../../shared/widgets/icon.component';
import { BookingAnswers } from '../../stored/booking-answers';

/** Lets the customer add a photo of what a service is about. It is added to the photos of the booking. */
@Component({
  selector: 'app-add-photo',
  imports: [IconComponent, MatButton, PhotoUploadComponent],
  template: `
    <app-photo-upload
      #upload
      [skuName]="skuName()"
      (photoProcessedEvent)="addPhoto($event)"
      (photoRefusedEvent)="error.set($event)"
    >
      <button matButton="outlined" type="button" [disabled]="upload.busy()" (click)="trackAddPhoto()">
        <app-icon [icon]="icons.photo" />
        Add photo
      </button>
    </app-photo-upload>
  `,
  styles: `
    app-photo-upload {
      display: grid;
    }
  `,
})
export class AddPhotoComponent {
  private readonly answers = inject(BookingAnswers);
  private readonly eventTrackingService = inject(EventTrackingService);

  readonly skuName = input.required<string>();
  /** The host's name in the event log. */
  readonly component = input.required<string>();
  /** Why the last photo was refused. The host shows it. */
  readonly error = model<ErrorRecord | null>(null);

  protected readonly icons = { photo: faCamera };

  protected addPhoto(photo: ProcessedPhoto): void {
    // An earlier refusal no longer applies once a photo has been accepted.
    this.error.set(null);
    // A new array is needed: signals compare by identity, so pushing into the old one would notify
    // no reader.
    this.answers.photos.update((photos) => [...photos, photo]);
  }

  protected trackAddPhoto(): void {
    const event = this.eventTrackingService.custom(USER_EVENT_TYPE.ADD_PHOTO, this.skuName());
    this.eventTrackingService.trackClickEvent(this.component(), 'click', event);
  }
}
