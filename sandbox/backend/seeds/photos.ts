/*
 * Expands short rows into the photo records of job request 1401; the rows share one folder.
 */
import type { StoredPhoto } from '../record-types.ts';

type Row = readonly [
  id: number,
  jobRequestId: number,
  identifier: string,
  photoType: number,
  caption: string,
];

/** `outside/sample-photos.ts` draws these pictures. It finds them by their identifiers. */
const rows: readonly Row[] = [
  [1, 1401, 'sample-brake', 2, 'Front brake pads'],
  [2, 1401, 'sample-tire', 2, 'Front left tire'],
  [3, 1401, 'sample-windshield', 2, 'Front Windshield'],
  [4, 1401, 'sample-engine', 0, ''],
  [5, 1401, 'sample-tire', 1, 'Parked on the left side'],
  [6, 1401, 'sample-brake', 1, ''],
];

/**
 * Only photo 6 counts as sent in by the user. This hangs on its id, so renumbering the rows would
 * move the mark to another photo.
 */
export const photos: readonly StoredPhoto[] = rows.map(
  ([id, jobRequestId, identifier, photoType, caption]) => ({
    id,
    jobRequestId,
    folder: '2026/0305',
    identifier,
    photoType,
    caption,
    userSubmitted: id === 6,
  }),
);
