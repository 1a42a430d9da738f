/*
 * Hands out credentials for the photo store and keeps records of photos, not the pictures
 * themselves. Photos hang on a job request, so those of a job are found through the request that
 * it came from. Saving marks a record as the customer's, and only records with this mark can be
 * removed.
 */
import type { PhotoSearch, PhotoUploadRecord } from '../../src/app/core/records/photo.ts';
import type { PhotoCredentials } from '../../src/app/platform/photo-store/photo-credentials.ts';
import type { Operations } from './operation.ts';
import { done, forUser, refused } from './operation.ts';

/**
 * Made anew for each reply, so that they expire an hour, or 3,600,000 milliseconds, after that
 * moment.
 */
const credentials = (): PhotoCredentials => ({
  accessKeyId: 'sandbox',
  secretAccessKey: 'sandbox',
  sessionToken: 'sandbox',
  expiration: new Date(Date.now() + 3_600_000).toISOString(),
});

export const photos: Operations = {
  '/job/getphotocredentials': forUser(() => done({ credentials: credentials() })),

  '/job/savephotos': forUser(({ photos }: { photos: readonly PhotoUploadRecord[] }, { records }) => {
    for (const { folder, identifier, jobRequestId } of photos)
      records.photos.add({ folder, identifier, jobRequestId, photoType: 1, userSubmitted: true });
    return done();
  }),

  '/job/getphotos': forUser(({ jobId, jobRequestId }: PhotoSearch, { records }) => {
    // A jobId goes before a jobRequestId: if job 5 came from request 8, the photos of request 8
    // are returned. An unknown job does not fall back to the jobRequestId.
    const wanted = jobId ? records.jobs.get(jobId)?.jobRequestId : jobRequestId;
    const photos = records.photos.filter((photo) => photo.jobRequestId === wanted);
    return done({ photos, credentials: credentials() });
  }),

  '/job/removephoto': forUser(({ photoId }: { photoId: number }, { records }) => {
    // An unknown photo has no mark either, so it gets the same refusal.
    if (!records.photos.get(photoId)?.userSubmitted)
      return refused('ACCESS_DENIED', 'Only photos that a customer added can be removed.');
    records.photos.remove(photoId);
    return done();
  }),
};
