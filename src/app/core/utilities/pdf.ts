import type { HttpResponse } from '@angular/common/http';
import type { ApiResponse } from '../requests/api-response';

/** Returns the PDF file in a reply, whatever media type the backend gave it. */
export function downloadPdf({ body }: HttpResponse<BlobPart>): Blob {
  return new Blob(body === null ? [] : [body], { type: 'application/pdf' });
}

/** Returns the refusal that came in place of a file, or null if it is the file. */
export async function readRefusal(file: Blob | null): Promise<Partial<ApiResponse> | null> {
  // The media type doesn't show it: some replies call everything a stream of bytes. In some PDF files, other bytes come
  // before "%PDF-".
  if ((await file?.slice(0, 1024).text())?.includes('%PDF-')) return null;
  try {
    const reply: unknown = JSON.parse((await file?.text()) ?? '');
    return typeof reply === 'object' && reply !== null ? reply : {};
  } catch {
    return {};
  }
}

/** The phone app shows this text in place of a download: it can't save a file that the client has loaded. */
export const SAVED_ON_WEBSITE = 'Please download your receipt via the website.';

/** Lets the browser download a file. */
export function saveFile(file: Blob, name: string): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(file);
  link.download = name;
  link.target = '_blank';
  link.click();
  // The browser may still be reading it.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}

/** Shows a file in a window. Browsers allow a new window only if a press has opened it. */
export function showFile(file: Blob, target: Window): void {
  const address = URL.createObjectURL(file);
  target.location.href = address;
  // The window may still be reading it.
  setTimeout(() => URL.revokeObjectURL(address), 60_000);
}
