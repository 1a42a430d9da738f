/*
 * Pins down the rating of points, the choice of points to report, the bar scale and the grouping
 * of a job by vehicle. The functions are called directly with plain records, without rendering a
 * component.
 */
import type { Job } from '../../core/records/job';
import { checklistItemStatus, getRangeValue, isReported } from './checklist-status';
import { vehicleReports } from './vehicle-report';

const thresholds = { type: 'range', badThreshold: 3, goodThreshold: 7 };

// With thresholds 3 and 7 both limits are inclusive: 3 is still "ugly", 7 is already "good", and 5
// lies between. Missing thresholds become NaN, which fails each comparison and gives null. Numbers
// and their texts must rate alike.
it.each([
  [{ ...thresholds, value: 3 }, 'ugly'],
  [{ ...thresholds, value: '5' }, 'bad'],
  [{ ...thresholds, value: 7 }, 'good'],
  [{ ...thresholds, value: 7, needsService: true }, null],
  [{ type: 'range', value: 7 }, null],
  [{ type: 'radio', value: '0' }, 'good'],
  [{ type: 'radio', value: 4 }, 'bad'],
  [{ type: 'radio', value: 5 }, 'ugly'],
  [{ type: 'yesNoNa', value: 2 }, null],
  [{ type: 'yesNoNa', value: 3 }, 'ugly'],
  [{ type: 'goodBadUglyNa', value: 4 }, 'na'],
  [{ type: 'checkbox', value: '0' }, 'ugly'],
  [{ type: 'boolean', value: 'false' }, 'ugly'],
  [{ type: 'boolean', value: 'true' }, 'good'],
  [{ type: 'goodBadUgly', value: 1 }, null],
])('rates the point %j as %s', (item, status) => {
  expect(checklistItemStatus(item)).toBe(status);
});

it('reports only points that have a value, a known type and no private mark', () => {
  const point = { type: 'radio', value: '0', private: 0 };
  // Each entry spoils one field of the valid point. The number 0 counts as no value while the text
  // "0" does, and private must be exactly 0, so undefined fails.
  const others = [{ value: 0 }, { private: 1 }, { private: undefined }, { type: 'goodBadUgly' }];
  expect([point, ...others.map((fields) => ({ ...point, ...fields }))].map(isReported)).toEqual([
    true,
    ...others.map(() => false),
  ]);
});

// Without limits the scale runs from 2 to 8, so 5 gives 3 / 6 = 50 percent. The result isn't
// capped: 10 gives 8 / 6, or 133.
it.each([
  [{ value: 4, min: 0, max: 10 }, 40],
  [{ value: 5 }, 50],
  [{ value: 10 }, 133],
])('fills the bar of %j to %i percent', (item, percent) => {
  expect(getRangeValue(item)).toBe(percent);
});

it('reports on each vehicle of a job, the inspected ones first', () => {
  // Vehicle 7 has both services and a checklist, 9 only a checklist and 8 only a service. The
  // checklist vehicles must come first although the service of 8 is listed first.
  const job: Job = {
    id: 1,
    jobRequestId: 2,
    status: 6,
    startDate: '2026-03-05 08:00:00',
    endDate: '2026-03-05 10:00:00',
    services: [
      { id: 1, vehicleId: 8, mileage: 0 },
      { id: 2, vehicleId: 7, mileage: 500, followUp: 'Tires' },
      { id: 3, vehicleId: 7, mileage: 0, followUp: 'Brakes' },
    ],
    checklists: [{ vehicleId: 7, checklistItems: [{ followUpServiceList: [] }] }, { vehicleId: 9 }],
  };
  const reports = vehicleReports(job).map(({ services, ...report }) => ({
    ...report,
    services: services.map(({ id }) => id),
  }));
  const nothing = { mileage: undefined, followUp: '', hasFollowUpServices: false };
  expect(reports).toEqual([
    {
      ...job.checklists?.[0],
      services: [2, 3],
      mileage: 500,
      followUp: 'Tires\nBrakes',
      hasFollowUpServices: true,
    },
    { vehicleId: 9, services: [], ...nothing },
    { vehicleId: 8, services: [1], ...nothing },
  ]);
});
