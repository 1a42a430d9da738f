import type { HttpResponse } from '@angular/common/http';
import type { ApiResponse } from '../requests/api-response';

/** The PDF file in a reply, whatever media type the backend gave it. */
export function downloadPdf({ body }: HttpResponse<BlobPart>): Blob {
  return new Blob(body === null ? [] : [body], { type: 'application/pdf' });
}

/** The refusal that came in place of a file, or null when it is the file. */
export async function readRefusal(file: Blob | null): Promise<Partial<ApiResponse> | null> {
  // Not by the media type: some replies call everything a stream of bytes. Some PDF files begin with other bytes.
  if ((await file?.slice(0, 1024).text())?.includes('%PDF-')) return null;
  try {
    const reply: unknown = JSON.parse((await file?.text()) ?? '');
    return typeof reply === 'object' && reply !== null ? reply : {};
  } catch {
    return {};
  }
}

/** Customers read this in the phone app, which can't save a file that the client has loaded. */
export const SAVED_ON_WEBSITE = 'Please download your receipt via the website.';

/** Hands a file to the browser as a download. */
export function saveFile(file: Blob, name: string): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(file);
  link.download = name;
  link.target = '_blank';
  link.click();
  // The browser may still be reading it.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}

/** Shows a file in a window. Browsers only allow the window if a press has opened it. */
export function showFile(file: Blob, target: Window): void {
  const address = URL.createObjectURL(file);
  target.location.href = address;
  // The window may still be reading it.
  setTimeout(() => URL.revokeObjectURL(address), 60_000);
}
