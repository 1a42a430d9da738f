import { Component, DestroyRef, ElementRef, inject, input, output, signal, viewChild } from '@angular/core';
import type { ProcessedPhoto } from '../../core/records/photo';
import type { ErrorRecord } from '../errors/error-record';
import { processPhoto } from './process-photo';

/** Lets the user choose a photo with a press on the projected content, such as a button. */
@Component({
  selector: 'app-photo-upload',
  template: `
    <input
      #chooser
      type="file"
      accept="image/*"
      hidden
      (click)="$event.stopPropagation()"
      (change)="processFile($event)"
    />
    <ng-content />
  `,
  host: { '(click)': 'uploadFile()' },
})
export class PhotoUploadComponent {
  private readonly destroyRef = inject(DestroyRef);
  private readonly chooser = viewChild.required<ElementRef<HTMLInputElement>>('chooser');

  /** The service that the photo is taken for. */
  readonly skuName = input<string>();
  readonly photoProcessedEvent = output<ProcessedPhoto>();
  readonly photoRefusedEvent = output<ErrorRecord>();

  private readonly processing = signal(false);
  readonly busy = this.processing.asReadonly();

  /** Opens the file dialog of the device. */
  uploadFile(): void {
    if (!this.processing()) this.chooser().nativeElement.click();
  }

  protected async processFile(changeEvent: Event): Promise<void> {
    this.processing.set(true);
    const { processedPhoto, error } = await processPhoto(changeEvent, this.skuName());
    if (this.destroyRef.destroyed) return;
    this.processing.set(false);
    // The user can choose the same file again.
    this.chooser().nativeElement.value = '';
    if (processedPhoto) this.photoProcessedEvent.emit(processedPhoto);
    if (error) this.photoRefusedEvent.emit(error);
  }
}
