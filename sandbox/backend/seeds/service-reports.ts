/*
 * Supplies what technicians noted on two jobs: 401, with services and checklists for two vehicles,
 * and 421, with one checklist. The checklists are put together from `point` and from shared
 * scales, and the job records refer to them by vehicle id. For job 401, each service is joined
 * with the name of its vehicle, found by id among the seeded vehicles; the fields of the service
 * are spread last, so they win over the vehicle's. The table is built once, when the module loads.
 */
import type { ChecklistItem } from '../../../src/app/core/records/checklist.ts';
import type { Job, ServiceLine } from '../../../src/app/core/records/job.ts';
import { onDay } from '../dates.ts';
import { vehicleName } from '../visits.ts';
import { vehicles } from './vehicles.ts';

/**
 * Gives the fields that each item needs. Callers spread the result first and add their own fields
 * after it, which is how the code of the key box can replace `private: 0` with 1. The form of the
 * value goes with the type: 'boolean' items hold the strings 'true' and 'false', the others hold
 * numbers.
 */
const point = (category: string, name: string, type: string, value: ChecklistItem['value']) => ({
  category,
  name,
  type,
  value,
  private: 0,
});

/**
 * Scale for brake pads, spread into items of the type 'range'. The samples fall into different
 * bands: 2 mm is below the bad threshold of 3, 5 mm lies between the thresholds, and 7 mm is above
 * the good one of 6.
 */
const thickness = { unit: 'mm', min: 0, max: 12, badThreshold: 3, goodThreshold: 6 };
/**
 * Tires have their own limits: the front left tire at 4 lies between the thresholds 3 and 5, the
 * front right one at 7 is above both.
 */
const tread = { unit: '/32"', min: 2, max: 10, badThreshold: 3, goodThreshold: 5 };

/**
 * Mixes items with and without notes, health texts and follow-up services, across several item
 * types. The front brake pads also name job request 602, and the front right tire has a follow-up
 * service although its value is good.
 */
const familyCar: readonly ChecklistItem[] = [
  {
    ...point('Brakes', 'Front brake pads', 'range', 2),
    ...thickness,
    notes: 'Close to the wear limit. Replace them before the next long trip.',
    followUpServices: true,
    followUpServiceList: [{ name: 'Front Brake Pads and Rotors' }, { name: 'Brake Fluid Exchange' }],
    healthText: 'The front brake pads are nearly worn.',
    jobRequestId: 602,
  },
  {
    ...point('Brakes', 'Rear brake pads', 'range', 5),
    ...thickness,
    healthText: 'The rear brake pads are good for another year.',
  },
  {
    ...point('Tires', 'Front left tire', 'range', 4),
    ...tread,
    notes: 'Worn on the outer edge.',
    healthText: 'This tire wears unevenly.',
  },
  {
    ...point('Tires', 'Front right tire', 'range', 7),
    ...tread,
    followUpServices: true,
    followUpServiceList: [{ name: 'Tire Rotation' }],
    healthText: 'Plenty of tread left.',
  },
  { ...point('Tires', 'Spare tire', 'yesNoNa', 4) },
  { ...point('Exterior', 'Front Windshield', 'radio', 4), notes: 'Three small chips and a longer one.' },
  { ...point('Exterior', 'Wiper blades', 'goodBadUglyNa', 2), notes: 'They streak at low speed.' },
  { ...point('Exterior', 'Head lights', 'goodBadUglyNa', 1) },
  { ...point('Under the hood', 'Engine air filter', 'checkbox', 1), notes: 'Replaced during this visit.' },
  { ...point('Under the hood', 'Drive belt', 'boolean', 'true') },
  { ...point('Under the hood', 'Coolant leaks', 'boolean', 'false'), notes: 'A drop at the lower hose.' },
  { ...point('Under the hood', 'Code of the key box', 'boolean', 'true'), private: 1 },
];

/**
 * The charge is measured in percent, so it brings its own scale in place of a shared one. Its 55
 * lies between the thresholds 50 and 75.
 */
const outback: readonly ChecklistItem[] = [
  { ...point('Battery', 'Battery terminals', 'goodBadUglyNa', 1) },
  {
    ...point('Battery', 'Charge', 'range', 55),
    unit: '%',
    min: 0,
    max: 100,
    badThreshold: 50,
    goodThreshold: 75,
    healthText: 'The battery may not get you through a cold night.',
  },
];

/**
 * Unlike in the other two lists, each item here has a health text, even those whose value is good.
 */
const rav4: readonly ChecklistItem[] = [
  {
    ...point('Brakes', 'Front brake pads', 'range', 2),
    ...thickness,
    healthText: 'The front brake pads are nearly worn.',
    jobRequestId: 605,
  },
  { ...point('Brakes', 'Rear brake pads', 'range', 7), ...thickness, healthText: 'Plenty of lining left.' },
  {
    ...point('Battery', 'Battery', 'goodBadUgly', 2),
    healthText: 'The battery holds less than it should. Have it replaced before winter.',
  },
  { ...point('Under the hood', 'Oil leaks', 'yesNoNa', 1), healthText: 'The engine is dry.' },
  { ...point('Under the hood', 'Engine oil', 'goodBadUgly', 2), healthText: 'The oil is getting old.' },
  { ...point('Exterior', 'Lights', 'boolean', 'true'), healthText: 'All lights work.' },
];

/**
 * One entry for each line, with the answers in braces. The line breaks separate the entries, so an
 * answer must not contain one.
 */
const diagnosis = [
  'Diagnostic Inspection',
  'Diag: {Brakes}',
  'When do you hear the noise? {When I brake}',
  'Which wheel is it? {Front left}',
  'User Notes: {It began after the last snow.}',
].join('\n');

/** Work on both vehicles of the consumer. */
const services: readonly ServiceLine[] = [
  {
    id: 4010,
    name: 'Synthetic Oil Change',
    vehicleId: 1,
    // Somebody has typed it.
    mileage: '61,240' as unknown as number,
    includes: 'Up to 6 quarts of synthetic oil\nA new oil filter\nA 30-point inspection',
    followUp: 'Have the alignment checked within 3 months.',
  },
  { id: 4011, name: 'Diagnostic Inspection', vehicleId: 1, notes: diagnosis },
  { id: 4012, name: 'Wheel Alignment', vehicleId: 1, status: 4, notes: 'Only if it is needed.' },
  { id: 4013, name: 'Battery Replacement', vehicleId: 2, mileage: 0, payerId: 7 },
];

/** What technicians have recorded, by the id of the job. */
export const serviceReports: Readonly<Record<number, Partial<Job>>> = {
  401: {
    services: services.map((service) => ({
      ...vehicleName(vehicles().find(({ id }) => id === service.vehicleId)),
      ...service,
    })),
    checklists: [
      {
        vehicleId: 1,
        checklistItems: familyCar,
        notes: 'Changed oil and filter.\nReset the service light, front pads < 3 mm.',
      },
      { vehicleId: 2, checklistItems: outback, notes: 'The <b>new battery</b> starts well.' },
    ],
    approvalName: 'Casey Lindgren',
    approvalDate: onDay(-21, 18),
    concern: 'A noise when braking.',
    cause: 'The front brake pads are nearly worn.',
    correction: 'Measured all pads; new front pads are quoted.',
    externalId: 'PO-20817',
    authorization: 'WR-55120',
  },
  421: { checklists: [{ vehicleId: 5, checklistItems: rav4 }] },
};
