/*
 * Renders a button with a small picture for each photo and emits the photo whose button is
 * pressed. Without photos the template creates no elements, and the `:host(:empty)` rule then
 * takes the host out of the layout.
 */
import { Component, input, output } from '@angular/core';
import type { ProcessedPhoto } from '../../../core/records/photo';

/** Shows the photos that the customer has added for a service. */
@Component({
  selector: 'app-photo-thumbnails',
  template: `
    @if (photos().length > 0) {
      <h3>Photos</h3>
      <ul>
        @for (photo of photos(); track photo) {
          <li>
            <button type="button" (click)="showPhotosModal.emit(photo)">
              <img [src]="photo.url" [alt]="'Photo ' + ($index + 1)" />
            </button>
          </li>
        }
      </ul>
    }
  `,
  styles: `
    :host(:empty) {
      display: none;
    }

    h3 {
      margin-bottom: var(--vidadi-space-s);
    }

    ul {
      display: flex;
      flex-wrap: wrap;
      gap: var(--vidadi-space-s);
      margin: 0;
      padding: 0;
      list-style: none;
    }

    button {
      padding: 0;
      border: 0;
      border-radius: var(--mat-sys-corner-small);
      background: none;
      cursor: pointer;
    }

    img {
      display: block;
      width: 80px;
      height: 80px;
      border-radius: inherit;
      object-fit: cover;
    }
  `,
})
export class PhotoThumbnailsComponent {
  /**
   * Photos are tracked by identity, so a photo replaced by a new object gets a new list item,
   * while the same object keeps its own.
   */
  readonly photos = input.required<readonly ProcessedPhoto[]>();
  /**
   * Carries the pressed photo itself, not its index. Showing it larger is left to the parent.
   */
  readonly showPhotosModal = output<ProcessedPhoto>();
}
