/*
 * Runs the client's photo processing in a real browser without starting the app. The module is
 * transpiled in Node, imported into a bare page and given a file field as its event target. Back
 * come plain values: the error, or the size of the new picture and two colour samples. One test
 * feeds it a large sideways photo, the other feeds it bytes that are no picture.
 */
import type { Page } from '@playwright/test';
import { readFile } from 'node:fs/promises';
import ts from 'typescript';
import type { PhotoProcessingResult } from '../src/app/shared/photos/process-photo.ts';
import { expect, test } from './test.ts';

/**
 * Makes a photo as phones store it: 4032 by 3024 pixels, lying on its side, with a note to turn it. Its left half is
 * red.
 */
async function phonePhoto(page: Page): Promise<Buffer> {
  const base64 = await page.evaluate(() => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 4032, height: 3024 });
    const context = canvas.getContext('2d');
    for (const [index, color] of ['red', 'blue'].entries()) {
      Object.assign(context ?? {}, { fillStyle: color });
      context?.fillRect(index * 2016, 0, 2016, 3024);
    }
    return canvas.toDataURL('image/jpeg', 0.5).split(',')[1];
  });
  const jpeg = Buffer.from(base64, 'base64');
  const quarterTurn = 'ffe10022 457869660000 4d4d002a00000008 0001 011200030000000100060000 00000000';
  const orientation = Buffer.from(quarterTurn.replaceAll(' ', ''), 'hex');
  // The orientation note goes directly behind the two-byte start marker of the JPEG, so the file
  // is cut at 2 and the picture data stays untouched.
  return Buffer.concat([jpeg.subarray(0, 2), orientation, jpeg.subarray(2)]);
}

/** Lets the client's own code process a file, in a page that contains only a file field. */
async function process(page: Page, buffer: Buffer) {
  const file = await readFile('src/app/shared/photos/process-photo.ts', 'utf8');
  const compilerOptions = { module: ts.ModuleKind.ESNext, target: ts.ScriptTarget.ES2022 };
  const source = ts.transpileModule(file, { compilerOptions }).outputText;
  await page.setContent('<input type="file" />');
  await page.locator('input').setInputFiles({ name: 'photo.jpg', mimeType: 'image/jpeg', buffer });
  return page.evaluate(async (code) => {
    // A module at a blob address has no folder to resolve relative imports from, so
    // process-photo.ts must not need any at run time.
    const address = URL.createObjectURL(new Blob([code], { type: 'text/javascript' }));
    const { processPhoto } = (await import(address)) as {
      processPhoto: (event: object) => Promise<PhotoProcessingResult>;
    };
    const { processedPhoto, error } = await processPhoto({ target: document.querySelector('input') });
    if (!processedPhoto) return { error };
    const picture = await createImageBitmap(processedPhoto.file);
    const context = new OffscreenCanvas(picture.width, picture.height).getContext('2d');
    context?.drawImage(picture, 0, 0);
    // JPEG is lossy, so red is judged by a threshold and not by an exact 255.
    const isRed = (y: number) => (context?.getImageData(picture.width / 2, y, 1, 1).data[0] ?? 0) > 200;
    return { width: picture.width, height: picture.height, isRed: [isRed(10), isRed(picture.height - 10)] };
  }, source);
}

test('a customer adds a photo from a phone, and it becomes upright and smaller', async ({ page }) => {
  // Upright, the photo is 3024 by 4032. Scaled to a height of 2000, its width is 3024 * 2000 /
  // 4032 = 1500. The turn brings the red left half to the top.
  expect(await process(page, await phonePhoto(page))).toEqual({
    width: 1500,
    height: 2000,
    isRed: [true, false],
  });
});

test('a customer cannot add a file that is no photo', async ({ page }) => {
  const { error } = await process(page, Buffer.from('no photo'));
  expect(error?.message).toContain("can't be read as a photo");
});
