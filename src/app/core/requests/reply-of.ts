import { firstValueFrom, Observable } from 'rxjs';
import { RESPONSE_CODE } from '../constants/response-code';
import type { ApiResponse } from './api-response';
import { RequestFailure } from './http-failure';

/**
 * Returns the reply to a request, also one that refuses it. It never fails: without a reply, the answer has no code.
 */
export function replyOf<Reply extends ApiResponse>(request: Observable<Reply>): Promise<Partial<Reply>> {
  return firstValueFrom<Partial<Reply>, Partial<Reply>>(request, { defaultValue: {} }).catch(
    (failure: Reply | Error | string | undefined) => {
      if (failure instanceof RequestFailure) return { httpStatus: failure.httpStatus } as Partial<Reply>;
      // The text of an exception would pass for the backend's message.
      return typeof failure === 'object' && !(failure instanceof Error) ? failure : {};
    },
  );
}

/** Returns the reply, or null if the request fails. Only a judged call fails because of a refusal. */
export function answerOf<Answer>(request: Observable<Answer>): Promise<Answer | null> {
  return firstValueFrom(request).catch(() => null);
}

/** Returns whether the backend has done what it was asked for, wholly or in part. */
export function isDone({ responseCode }: Partial<ApiResponse>): boolean {
  return responseCode === RESPONSE_CODE.SUCCESS || responseCode === RESPONSE_CODE.PARTIAL_SUCCESS;
}

/** Turns a partial success into a success, for operations that have then done what they were asked for. */
export const countedAsDone = <Reply extends ApiResponse>(reply: Reply): Reply => ({
  ...reply,
  responseCode: RESPONSE_CODE.SUCCESS,
});
