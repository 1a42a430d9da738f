import { firstValueFrom, Observable } from 'rxjs';
import { RESPONSE_CODE } from '../constants/response-code';
import type { ApiResponse } from './api-response';
import { RequestFailure } from './http-failure';

/** The reply to a request, also one that refuses it; a record without a code when there was none. */
export function replyOf<Reply extends ApiResponse>(request: Observable<Reply>): Promise<Partial<Reply>> {
  return firstValueFrom<Partial<Reply>, Partial<Reply>>(request, { defaultValue: {} }).catch(
    (failure: Reply | RequestFailure | string | undefined) => {
      if (failure instanceof RequestFailure) return { httpStatus: failure.httpStatus } as Partial<Reply>;
      return typeof failure === 'object' ? failure : {};
    },
  );
}

/** What the request answers, or null when it fails. A refusal is the failure of a judged call only. */
export function answerOf<Answer>(request: Observable<Answer>): Promise<Answer | null> {
  return firstValueFrom(request).catch(() => null);
}

/** Whether the backend has done what it was asked for, wholly or in part. */
export function isDone({ responseCode }: Partial<ApiResponse>): boolean {
  return responseCode === RESPONSE_CODE.SUCCESS || responseCode === RESPONSE_CODE.PARTIAL_SUCCESS;
}

/** For operations whose partial success has done what was asked for. */
export const countedAsDone = <Reply extends ApiResponse>(reply: Reply): Reply => ({
  ...reply,
  responseCode: RESPONSE_CODE.SUCCESS,
});
