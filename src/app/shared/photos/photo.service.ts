import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { JobService } from '../../core/jobs/job.service';
import type { Photo, PhotoSearch, ProcessedPhoto } from '../../core/records/photo';
import type { PhotoCredentials } from '../../platform/photo-store/photo-credentials';
import type { PhotoPlace } from '../../platform/photo-store/photo-place';
import type { ApiResponse } from '../../core/requests/api-response';
import { isDone, replyOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { dateFromTimestamp } from '../../core/utilities/dates';
import { consoleLog } from '../../platform/log';
import { sharedTask, withPatience } from '../../platform/patience';
import { randomString } from '../../core/utilities/random';
import { areValid, PhotoStore } from '../../platform/photo-store/photo-store';

/** How long the client waits until photos are stored, in milliseconds. */
const UPLOAD_TIME = 60_000;

/** The result of an upload. `photoError` is true if the photos could not be stored. */
export interface PhotoUploadResult extends Partial<ApiResponse> {
  readonly photoError: boolean;
}

/** Stores the photos of vehicles and jobs, and loads them. */
@Service()
export class PhotoService {
  private readonly authService = inject(AuthService);
  private readonly jobService = inject(JobService);
  private readonly photoStore = inject(PhotoStore);

  /** All rows of a list ask at the same time, and share one pair of credentials. */
  private readonly sharedCredentials = sharedTask(() => this.freshCredentials());

  /** Returns a link to one photo, or null if it could not be created. */
  async linkTo(place: PhotoPlace): Promise<string | null> {
    try {
      const credentials = await this.sharedCredentials();
      return credentials && (await this.photoStore.readLink(place, credentials));
    } catch (cause) {
      consoleLog('The link to a photo could not be made:', cause);
      return null;
    }
  }

  /** Returns the photos with links to them, or null if they could not be loaded. */
  async fetchPhotos(search: PhotoSearch, component: string): Promise<readonly Photo[] | null> {
    try {
      const reply = await firstValueFrom(this.jobService.getPhotos(search, component));
      const photos = reply.photos ?? [];
      if (photos.length === 0) return [];
      const credentials = areValid(reply.credentials) ? reply.credentials : await this.freshCredentials();
      const withLink = async (photo: Omit<Photo, 'url'>) => ({
        ...photo,
        url: await this.photoStore.readLink(photo, credentials),
      });
      return await Promise.all(photos.map(withLink));
    } catch (cause) {
      consoleLog('The photos could not be fetched:', cause);
      return null;
    }
  }

  /**
   * To be called once the job request exists. It is valid even if its photos can't be stored. An upload that takes too
   * long counts as failed, although its photos may still arrive.
   */
  async uploadPhotosToAWS(
    photos: readonly ProcessedPhoto[],
    jobRequestId: number,
    vehicleId: number,
  ): Promise<PhotoUploadResult> {
    const upload = this.upload(photos, jobRequestId, vehicleId);
    return (await withPatience(upload, UPLOAD_TIME)) ?? { photoError: true };
  }

  private async upload(
    photos: readonly ProcessedPhoto[],
    jobRequestId: number,
    vehicleId: number,
  ): Promise<PhotoUploadResult> {
    if (photos.length === 0) return { photoError: false };
    const stillOpen = this.authService.watchSession();
    const { credentials, ...refusal } = await replyOf(this.jobService.getPhotoCredentials());
    if (!credentials) return { ...refusal, photoError: true };

    const uploads = photos.map((photo) => this.uploadPhotoToBucket(photo, credentials));
    const places = await Promise.all(uploads).catch(() => null);
    // An upload may take longer than its customer stays. The next user's credentials must not be used for it.
    if (!places || !stillOpen()) return { photoError: true };

    const records = places.map((place) => ({ ...place, subject: 1 as const, jobRequestId, vehicleId }));
    const reply = await replyOf(this.jobService.savePhotos({ photos: records }));
    return { ...reply, photoError: !isDone(reply) };
  }

  private async uploadPhotoToBucket(
    photo: ProcessedPhoto,
    credentials: PhotoCredentials,
  ): Promise<PhotoPlace> {
    const [year, month, day] = dateFromTimestamp(Date.now()).split(/[- ]/);
    const place = { folder: `${year}/${month}${day}`, identifier: randomString(20) };
    await this.photoStore.upload(photo.file, place, credentials);
    return place;
  }

  private async freshCredentials(): Promise<PhotoCredentials> {
    const { credentials } = await firstValueFrom(this.jobService.getPhotoCredentials());
    if (!credentials) throw new Error('The backend gives no credentials for the photo store.');
    return credentials;
  }
}
