import type { PhotoPlace } from '../../platform/photo-store/photo-place';

/** A photo that the backend knows. */
export interface Photo extends PhotoPlace {
  readonly id: number;
  /** One of `PHOTO_TYPE`. */
  readonly photoType: number;
  /** The point of the checklist that it shows. */
  readonly caption?: string;
  readonly skuName?: string;
  /** The customer added it, and may remove it again. */
  readonly userSubmitted?: boolean;
  /** An address that shows the photo for a limited time, without any credentials. */
  readonly url: string;
}

/** A photo on this device, ready to be uploaded. */
export interface ProcessedPhoto {
  /** The picture itself, as a data address. */
  readonly url: string;
  readonly file: Blob;
  /** The service that it was taken for. */
  readonly skuName?: string;
}

/** Whose photos to load: a job's, a request's or both. */
export interface PhotoSearch {
  readonly jobId?: number;
  readonly jobRequestId?: number;
  readonly subjects?: readonly number[];
  readonly includeUserSubmitted: boolean;
}

/** Tells the backend about a photo in the photo store. */
export interface PhotoUploadRecord extends PhotoPlace {
  readonly subject: 1;
  readonly jobRequestId: number;
  readonly vehicleId: number;
}
