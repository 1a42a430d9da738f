import { JOB_REQUEST_STATUS, JOB_STATUS } from '../../src/app/core/constants/jobs.ts';
import type { JobRequest, TimeSlot } from '../../src/app/core/records/job.ts';
import { isFree, technicianOn } from './availability.ts';
import type { Call } from './operation.ts';
import { refused } from './operation.ts';
import { technicians } from './seeds/technicians.ts';

interface Wish {
  readonly id?: number | null;
  readonly times?: readonly TimeSlot[] | null;
}

/** Returns whether somebody else has taken the chosen time in the meantime. */
export const isTaken = ({ id, times }: Wish, { records }: Call): boolean =>
  !!times?.[0] && !isFree(times[0], records, (job) => job.jobRequestId === id);

export const noLongerFree = () => refused('NO_AVAILABILITY', 'This time has been taken.');

/** Makes an appointment of a request: a technician takes it for the time that the customer has chosen. */
export function makeAppointment(request: JobRequest, { records }: Call): void {
  const { id: jobRequestId, times, ...visit } = request;
  const [{ startDate, endDate }] = times ?? [];
  const providerId = request.providerId ?? technicianOn(startDate);
  const technician = technicians.find((one) => one.providerId === providerId);
  const job = {
    ...visit,
    jobRequestId,
    status: isUrgent(request) ? JOB_STATUS.ENROUTE : JOB_STATUS.SCHEDULED,
    startDate,
    endDate,
    approved: true,
    providerId,
    providerFirstName: technician?.firstName,
    providerLastName: technician?.lastName,
  };
  const earlier = records.jobs.find((one) => one.jobRequestId === jobRequestId);
  if (earlier) records.jobs.change(earlier.id, job);
  else records.jobs.add(job);
  records.jobRequests.change(jobRequestId, { status: JOB_REQUEST_STATUS.CLAIMED });
}

/** Makes the technician drive off at once, so that developers can follow one on the way. */
const isUrgent = ({ services = [] }: JobRequest) =>
  services.some(({ notes }) => /right now/i.test(notes ?? ''));
