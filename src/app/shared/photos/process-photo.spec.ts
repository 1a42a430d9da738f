/*
 * Checks the limits for a chosen photo, in pixels and in bytes.
 */
import { cappedSize, toProcessedPhoto } from './process-photo';

// The factor is 2000 divided by the longer side, but at most 1. For 6000 by 2000 it is a third,
// and 666.67 is rounded to 667; 1000 by 800 isn't enlarged.
it.each([
  [4000, 3000, 2000, 1500],
  [3024, 4032, 1500, 2000],
  [6000, 2000, 2000, 667],
  [2500, 10000, 500, 2000],
  [1000, 800, 1000, 800],
])('reduces a photo of %i by %i pixels to %i by %i', (fromWidth, fromHeight, width, height) => {
  expect(cappedSize(fromWidth, fromHeight)).toEqual({ width, height });
});

it('accepts only a photo of less than five million bytes', async () => {
  const photo = (size: number) => new Blob([new Uint8Array(size)], { type: 'image/jpeg' });
  const taken = await toProcessedPhoto(photo(4_999_999), 'Brakes');
  expect(taken).toMatchObject({ processedPhoto: { skuName: 'Brakes' }, error: null });
  expect(taken.processedPhoto?.url).toMatch(/^data:image\/jpeg;base64,/);

  // The limit itself is already too large.
  const refused = await toProcessedPhoto(photo(5_000_000));
  expect(refused).toMatchObject({ processedPhoto: null, error: { header: 'Oops!' } });
});
