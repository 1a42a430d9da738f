import { firstValueFrom, Observable } from 'rxjs';
import type { ApiResponse } from './api-response';

/** The reply to a request, also one that refuses it; a record without fields when there was none. */
export function replyOf<Reply extends ApiResponse>(request: Observable<Reply>): Promise<Partial<Reply>> {
  return firstValueFrom(request).catch((failure: Reply | string | undefined) =>
    typeof failure === 'object' ? failure : {},
  );
}
