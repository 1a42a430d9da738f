import { JOB_REQUEST_STATUS } from '../core/constants/jobs';
import type { UpdatedJobRequest } from '../core/jobs/job.service';

/** Returns the message that says why a request has not become an appointment, or nothing if it has. */
export function missingDetail({ jobRequestStatus, status: missing }: UpdatedJobRequest): string | undefined {
  // The request has become an appointment, even if some details are still missing.
  if (jobRequestStatus === JOB_REQUEST_STATUS.NEW) return undefined;
  if (missing?.missingLocation)
    return 'Uh oh! We forgot to get your location! Please add your location on the account page!';
  if (missing?.missingPayment)
    return "Uh oh! We don't have any payment method on file. Please add your payment method on the account page!";
  if (missing?.missingPhone)
    return "Uh oh! We're missing your phone number. Please add your phone on the account page!";
  return undefined;
}
