import { inputBinding, twoWayBinding, WritableSignal } from '@angular/core';
import { faCamera } from '@fortawesome/free-solid-svg-icons/faCamera';
import type { Photo, ProcessedPhoto } from '../../core/records/photo';
import { openComponentDialog } from '../dialogs/component-dialog';
import type { VidadiModalService } from '../modal/vidadi-modal.service';
import type { PhotographedJob } from './photos.component';

const look = { title: 'Photos', icon: faCamera };

/**
 * Shows the photos of a booking that has not been sent yet. It begins with the given photo or, without one, with the
 * newest. If there are no photos, it asks for one. The signal changes when the customer adds or deletes photos.
 */
export async function openPhotosDialog(
  modal: VidadiModalService,
  photos: WritableSignal<readonly ProcessedPhoto[]>,
  photo = photos().at(-1),
): Promise<void> {
  const code = await modal.load(() => import('./photos.component'));
  if (!code) return;
  const first = photos().findIndex((one) => one === photo);
  const bindings = [twoWayBinding('photos', photos), inputBinding('photoIndex', () => Math.max(0, first))];
  await openComponentDialog(modal, code.PhotosComponent, { ...look, bindings });
}

/** Shows the saved photos of a job or of a request for one, beginning with the given photo. */
export async function openJobPhotosDialog(
  modal: VidadiModalService,
  job: PhotographedJob,
  photo?: Photo,
): Promise<void> {
  const code = await modal.load(() => import('./photos.component'));
  if (!code) return;
  await openComponentDialog(modal, code.PhotosComponent, { ...look, inputs: { job, photoId: photo?.id } });
}
