/*
 * Shows one photo of a list that has two sources: the unsent photos bound to `photos`, or, if
 * there is a `job`, its saved photos, which are loaded into the same signal. Unsent photos are
 * added and deleted in the list alone. For saved ones the backend is asked first, and the list
 * follows once it has agreed. Requests can outlast the component, so after waiting for one the
 * code checks `destroyRef` before it changes the list.
 */
import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  inject,
  Injector,
  input,
  model,
  OnInit,
  signal,
  viewChild,
} from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { faAngleLeft } from '@fortawesome/free-solid-svg-icons/faAngleLeft';
import { faAngleRight } from '@fortawesome/free-solid-svg-icons/faAngleRight';
import { faCamera } from '@fortawesome/free-solid-svg-icons/faCamera';
import { faPlus } from '@fortawesome/free-solid-svg-icons/faPlus';
import { faXmark } from '@fortawesome/free-solid-svg-icons/faXmark';
import { PHOTO_TYPE } from '../../core/constants/jobs';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { JobService } from '../../core/jobs/job.service';
import type { Photo, ProcessedPhoto } from '../../core/records/photo';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { replyOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { openWarningModal } from '../dialogs/warning-modal.component';
import type { ErrorRecord } from '../errors/error-record';
import { ErrorComponent } from '../errors/error.component';
import { TryAgainComponent } from '../errors/try-again.component';
import { VidadiModalService } from '../modal/vidadi-modal.service';
import { SnackBarService } from '../snack-bar/snack-bar.service';
import { VidadiSpinnerComponent } from '../spinners/vidadi-spinner.component';
import { IconComponent } from '../widgets/icon.component';
import { PhotoUploadComponent } from './photo-upload.component';
import { PhotoService } from './photo.service';

/** A saved photo, or a photo of a booking that has not been sent yet. A photo that has not been sent has no id. */
export type ShownPhoto = Partial<Photo> & Pick<ProcessedPhoto, 'url'>;

/** A job, or a request for one. A request has its own id, but no `jobRequestId`. */
export interface PhotographedJob {
  readonly id: number;
  readonly jobRequestId?: number;
  readonly vehicleId?: number;
}

const COMPONENT = 'photos';
const NOT_LOADED: ErrorRecord = {
  message: 'Uh oh! We had trouble getting photos for the job. Please try again.',
};

/** Shows photos one by one, lets the customer add some, and deletes those that the customer has added. */
@Component({
  selector: 'app-photos',
  imports: [
    ErrorComponent,
    IconComponent,
    MatIconButton,
    PhotoUploadComponent,
    TryAgainComponent,
    VidadiSpinnerComponent,
  ],
  templateUrl: './photos.component.html',
  styleUrl: './photos.component.scss',
  host: { class: 'stack' },
})
export class PhotosComponent implements OnInit {
  private readonly jobService = inject(JobService);
  private readonly photoService = inject(PhotoService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly modal = inject(VidadiModalService);
  private readonly injector = inject(Injector);
  private readonly destroyRef = inject(DestroyRef);
  private readonly snackBar = inject(SnackBarService);
  /**
   * Called when the component is created, so that it later tells whether the session of that
   * moment is still open.
   */
  private readonly stillOpen = inject(AuthService).watchSession();

  /** The photos of a booking that has not been sent yet. */
  readonly photos = model<readonly ShownPhoto[]>([]);
  readonly photoIndex = model(0);
  /** The job whose saved photos are shown instead of `photos`. New photos are then saved at once. */
  readonly job = input<PhotographedJob>();
  /** The saved photo to begin with. */
  readonly photoId = input<number>();

  protected readonly icons = {
    add: faPlus,
    camera: faCamera,
    delete: faXmark,
    left: faAngleLeft,
    right: faAngleRight,
  };
  /**
   * Undefined while the list is empty. `at` counts a negative index from the end, so the methods
   * here keep the index at 0 or above.
   */
  protected readonly shownPhoto = computed(() => this.photos().at(this.photoIndex()));
  protected readonly retrieving = signal(false);
  protected readonly busy = signal(false);
  protected readonly error = signal<ErrorRecord | null>(null);

  protected readonly NOT_LOADED = NOT_LOADED;

  /**
   * Undefined as long as the template doesn't render the upload component.
   */
  private readonly picker = viewChild(PhotoUploadComponent);

  constructor() {
    // Tied to the destruction, so the event is tracked in whichever way the photos are closed.
    this.destroyRef.onDestroy(() => this.trackClick(USER_EVENT_TYPE.CLOSE_MODAL, COMPONENT));
  }

  ngOnInit(): void {
    // A job takes precedence over bound photos. Without either, the file dialog opens, but only
    // after the next render, because the upload component isn't in the view yet. The injector is
    // passed since `ngOnInit` runs outside an injection context.
    if (this.job()) void this.fetchPhotos();
    else if (this.photos().length === 0)
      afterNextRender(() => this.picker()?.uploadFile(), { injector: this.injector });
  }

  protected scrollPhoto(direction: 'left' | 'right'): void {
    this.trackClick(USER_EVENT_TYPE.SCROLL_PHOTO, direction);
    const { length } = this.photos();
    // Wraps around at both ends. Adding `length - 1` is a step to the left that avoids a negative
    // number: with 3 photos, index 0 becomes (0 + 2) % 3 = 2. The list must not be empty, as a
    // remainder by 0 is NaN.
    this.photoIndex.update((index) => (index + (direction === 'right' ? 1 : length - 1)) % length);
  }

  protected async addPhoto(photo: ProcessedPhoto): Promise<void> {
    this.error.set(null);
    const job = this.job();
    // With a job the photo isn't appended here; it appears when the list is loaded again after the
    // upload.
    if (job) return this.storePhoto(photo, job);
    this.photos.update((photos) => [...photos, photo]);
    // Read after the update, so the length includes the new photo: the third photo gets index 2.
    this.photoIndex.set(this.photos().length - 1);
  }

  protected async clickDeletePhoto(photo: ShownPhoto): Promise<void> {
    this.trackClick(USER_EVENT_TYPE.DELETE_PHOTO);
    const question = { warningMessage: 'Are you sure you want to delete this photo?' };
    if (!(await openWarningModal(this.modal, question)))
      return this.trackClick(USER_EVENT_TYPE.CANCEL_DELETE_PHOTO);

    this.error.set(null);
    this.busy.set(true);
    // A photo without an id was never saved, so it counts as deleted without a request.
    const isDeleted = !photo.id || (await this.deleteStoredPhoto(photo.id));
    this.busy.set(false);
    if (isDeleted) this.removeFromList(photo);
    else this.fail('Error removing photo! Please try again later.');
  }

  /**
   * `isFirst` picks the photo to show after loading. By default it is the one with the id in
   * `photoId`; after an upload it is the new one.
   */
  protected async fetchPhotos(isFirst = ({ id }: Photo) => id === this.photoId()): Promise<void> {
    const job = this.job();
    if (!job) return;
    this.error.set(null);
    this.retrieving.set(true);
    // The id alone doesn't tell a job from a request. `{ id: 7, jobRequestId: 8 }` is searched as
    // job 7, `{ id: 7 }` as request 7.
    const search = job.jobRequestId ? { jobId: job.id } : { jobRequestId: job.id };
    const all = await this.photoService.fetchPhotos({ ...search, includeUserSubmitted: true }, COMPONENT);
    if (this.destroyRef.destroyed) return;
    this.retrieving.set(false);
    // Null means that loading failed, whereas an empty list is a valid result.
    if (!all) return this.error.set(NOT_LOADED);
    // The service report shows the photos of a checklist.
    const photos = all.filter(({ photoType }) => photoType !== PHOTO_TYPE.CHECKLIST);
    this.photos.set(photos);
    // The index is sought in the filtered list, since that is the one shown. If no photo matches,
    // `findIndex` gives -1 and the first photo is shown.
    this.photoIndex.set(Math.max(0, photos.findIndex(isFirst)));
  }

  private async storePhoto(photo: ProcessedPhoto, job: PhotographedJob): Promise<void> {
    // The upload returns no id for the new photo. The ids are therefore noted beforehand, and
    // after the reload the first unknown one is taken as new: with 1 and 3 known, a list of 1, 3
    // and 9 opens at 9.
    const known = this.photos().map(({ id }) => id);
    this.busy.set(true);
    // For a request, its own id serves as `jobRequestId`. This default works because `id` is
    // destructured before it.
    const { id, jobRequestId = id, vehicleId = 0 } = job;
    const { photoError } = await this.photoService.uploadPhotosToAWS([photo], jobRequestId, vehicleId);
    this.busy.set(false);
    if (photoError)
      this.fail(
        'There was a problem uploading your photos. Please try again or give us a call if the problem persists.',
      );
    else if (!this.destroyRef.destroyed) await this.fetchPhotos((stored) => !known.includes(stored.id));
  }

  /** If the customer has closed the photos in the meantime, the page reports the failure. */
  private fail(message: string): void {
    // Once the session has ended nothing is shown, so the message doesn't reach whoever uses the
    // page next.
    if (!this.destroyRef.destroyed) this.error.set({ message });
    else if (this.stillOpen()) this.snackBar.show(message, 10);
  }

  private async deleteStoredPhoto(photoId: number): Promise<boolean> {
    const body = { photoId };
    const { responseCode } = await replyOf(this.jobService.removePhoto(body));
    const outcome = [this.jobService.removePhoto, body, responseCode] as const;
    // A deletion done only in part doesn't count, so the photo stays in the list and the customer
    // sees an error.
    const isDeleted = responseCode === RESPONSE_CODE.SUCCESS;
    if (isDeleted) this.eventTrackingService.trackSuccessEvent(COMPONENT, 'success', ...outcome);
    else this.eventTrackingService.trackErrorEvent(COMPONENT, 'error - removing photo', ...outcome);
    return isDeleted;
  }

  /** Then shows the photo before it, unless the customer has already moved on to another one. */
  private removeFromList(photo: ShownPhoto): void {
    if (this.destroyRef.destroyed) return;
    // The position must be read before the update, as the photo can't be found afterwards.
    const removed = this.photos().indexOf(photo);
    this.photos.update((photos) => photos.filter((one) => one !== photo));
    // Removing a photo before the shown one shifts the rest: if index 0 goes while index 2 is
    // shown, index 1 holds the same photo as before. If the first photo is itself shown, the index
    // stays 0 and its successor appears.
    if (removed <= this.photoIndex()) this.photoIndex.update((index) => Math.max(0, index - 1));
  }

  private trackClick(eventType: (typeof USER_EVENT_TYPE)[keyof typeof USER_EVENT_TYPE], detail = ''): void {
    const type = detail ? this.eventTrackingService.custom(eventType, detail) : eventType;
    this.eventTrackingService.trackClickEvent(COMPONENT, 'click', type);
  }
}
