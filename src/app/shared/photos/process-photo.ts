import type { ProcessedPhoto } from '../../core/records/photo';
import type { ErrorRecord } from '../errors/error-record';

/** Both fields are null when no photo was chosen. */
export interface PhotoProcessingResult {
  readonly processedPhoto: ProcessedPhoto | null;
  readonly error: ErrorRecord | null;
}

/** In pixels. */
const LONGEST_SIDE = 2000;
const JPEG_QUALITY = 0.7;
/** In bytes, as a photo is uploaded. */
const SIZE_LIMIT = 5_000_000;

/** Makes an upright JPEG of limited size from the picture that the user has chosen in a file field. */
export async function processPhoto(changeEvent: Event, skuName?: string): Promise<PhotoProcessingResult> {
  const file = (changeEvent.target as HTMLInputElement).files?.[0];
  if (!file) return { processedPhoto: null, error: null };
  const jpeg = await toJpeg(file).catch(() => null);
  if (!jpeg) return refused("Sorry, but this file can't be read as a photo! Please choose another one.");
  return toProcessedPhoto(jpeg, skuName);
}

export async function toProcessedPhoto(jpeg: Blob, skuName?: string): Promise<PhotoProcessingResult> {
  if (jpeg.size >= SIZE_LIMIT)
    return refused('Sorry, but this photo is larger than 5mb! Please edit the image and try again.');
  return { processedPhoto: { url: await toDataUrl(jpeg), file: jpeg, skuName }, error: null };
}

/** Returns the size of a picture after its longer side was reduced to the limit. */
export function cappedSize(width: number, height: number): { width: number; height: number } {
  const scale = Math.min(1, LONGEST_SIDE / Math.max(width, height));
  return { width: Math.round(width * scale), height: Math.round(height * scale) };
}

function refused(message: string): PhotoProcessingResult {
  return { processedPhoto: null, error: { header: 'Oops!', message } };
}

async function toJpeg(file: Blob): Promise<Blob | null> {
  const picture = new Image();
  picture.src = URL.createObjectURL(file);
  try {
    // The browser turns the photo as its orientation entry says, so its size and its content are upright.
    await picture.decode();
    const canvas = document.createElement('canvas');
    const { width, height } = Object.assign(canvas, cappedSize(picture.naturalWidth, picture.naturalHeight));
    canvas.getContext('2d')?.drawImage(picture, 0, 0, width, height);
    return await new Promise((resolve) => canvas.toBlob(resolve, 'image/jpeg', JPEG_QUALITY));
  } finally {
    URL.revokeObjectURL(picture.src);
  }
}

function toDataUrl(file: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(reader.error ?? new Error('The photo could not be read.'));
    reader.readAsDataURL(file);
  });
}
