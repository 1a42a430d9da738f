import type { HttpResponse } from '@angular/common/http';
import type { ApiResponse } from '../requests/api-response';

/** The PDF file in a reply, whatever media type the backend gave it. */
export function downloadPdf({ body }: HttpResponse<BlobPart>): Blob {
  return new Blob(body === null ? [] : [body], { type: 'application/pdf' });
}

/** The refusal that came in place of a file, or null when it is the file. */
export async function readRefusal(file: Blob | null): Promise<ApiResponse | null> {
  // The media type cannot tell: some replies call everything a stream of bytes.
  if ((await file?.slice(0, 1).text()) !== '{') return null;
  try {
    const reply = JSON.parse((await file?.text()) ?? '') as ApiResponse;
    return typeof reply.responseCode === 'number' ? reply : null;
  } catch {
    return null;
  }
}
