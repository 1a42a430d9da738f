import type { Checklist } from '../../core/records/checklist';
import type { Job, ServiceLine } from '../../core/records/job';
import { dateFromTimestamp, timestampFromDate } from '../../core/utilities/dates';
import { isNotEmpty } from '../../core/utilities/emptiness';

/** What a job did for one vehicle, and what the technician found on it. */
export interface VehicleReport extends Checklist {
  readonly services: readonly ServiceLine[];
  readonly followUp: string;
  readonly hasFollowUpServices: boolean;
}

/** Returns a report for each vehicle of a job: first those that were inspected, then those that were only serviced. */
export function vehicleReports({ checklists, services }: Job): readonly VehicleReport[] {
  const inspected = checklists ?? [];
  const done = services ?? [];
  const inspectedIds = new Set(inspected.map(({ vehicleId }) => vehicleId));
  const otherIds = new Set(done.map(({ vehicleId }) => vehicleId).filter((id) => !inspectedIds.has(id)));
  const others = [...otherIds].map((vehicleId): Checklist => ({ vehicleId }));
  return [...inspected, ...others].map((checklist) =>
    vehicleReport(
      checklist,
      done.filter(({ vehicleId }) => vehicleId === checklist.vehicleId),
    ),
  );
}

function vehicleReport(checklist: Checklist, services: readonly ServiceLine[]): VehicleReport {
  return {
    ...checklist,
    services,
    mileage: services.map(({ mileage }) => mileage).findLast(isNotEmpty) ?? checklist.mileage,
    followUp: services
      .map(({ followUp }) => followUp)
      .filter(isNotEmpty)
      .join('\n'),
    hasFollowUpServices: (checklist.checklistItems ?? []).some(
      ({ followUpServiceList }) => followUpServiceList,
    ),
  };
}

/** Returns the milliseconds of a date in the backend's format, or null if there is none. */
export function toTime(date: string | undefined): number | null {
  return (date && timestampFromDate(dateFromTimestamp(date))) || null;
}
