/*
 * Checks the display pipes of this folder. The pure functions are compared with their expected
 * texts in one table. The payment pipe is created directly, as it injects nothing, while the
 * scheduling pipe comes from the test bed with a stubbed source of windows.
 */
import { TestBed } from '@angular/core/testing';
import { ConstantsService } from '../../core/constants.service';
import type { OrgContext } from '../../core/records/user-role';
import { centPrice } from './cent-price.pipe';
import { checklistRangeUnit } from './checklist-range-unit.pipe';
import { displayNewLines } from './display-new-lines.pipe';
import { dollarPrice } from './dollar-price.pipe';
import { fullAddress } from './full-address.pipe';
import { listStrings } from './list-strings.pipe';
import { PaymentAliasPipe } from './payment-alias.pipe';
import { prettyDuration } from './pretty-duration.pipe';
import { SchedulingWindowPipe } from './scheduling-window.pipe';
import { truncateText } from './truncate-text.pipe';
import { vehicleDisplay } from './vehicle-display.pipe';
import { vehicleYearMakeModelDisplay } from './vehicle-year-make-model-display.pipe';

const truck = {
  year: 2015,
  make: 'Ford',
  model: 'F150',
  trim: 'XL',
  license: 'ABC123',
  label: 'Work truck',
};
/**
 * The label is the text "null", which has to be left out like an empty one.
 */
const job = { vehicleYear: '2015', vehicleMake: 'Ford', vehicleModel: 'F150', vehicleLabel: 'null' };

// The functions run while this table is built, before any test starts, so one that throws stops
// the whole file and not just its own row.
it.each([
  [vehicleDisplay(truck, true), 'Work truck - 2015 Ford F150 XL - ABC123'],
  [vehicleDisplay({ ...truck, trim: '', license: '' }), '2015 Ford F150'],
  [vehicleDisplay(job, true), '2015 Ford F150'],
  [vehicleDisplay({ make: '0', model: '0' }), '+ Add Vehicle'],
  [vehicleDisplay({ make: 'Ford' }), ''],
  [vehicleYearMakeModelDisplay({ make: 'Ford', model: 'F150', ...job }), '2015 Ford F150'],
  [dollarPrice(1234.5) + centPrice(1234.5), '1,23450'],
  [centPrice(12.05), '05'],
  [centPrice('7.125'), '125'],
  [centPrice(0), '00'],
  [prettyDuration(1.3), '1 hour 30 minutes'],
  [prettyDuration('2'), '2 hours'],
  [prettyDuration(0.1), ' 15 minutes'],
  [prettyDuration(undefined), ''],
  [listStrings([{ name: 'Oil change' }, { name: 'Brakes' }], 'name'), 'Oil change, Brakes'],
  [
    fullAddress({ address: '1 Pike St', city: 'Seattle', state: 'WA', zip: '98101' }),
    '1 Pike St, Seattle, WA 98101',
  ],
  [checklistRangeUnit(0, 'mm'), '0 mm'],
  [checklistRangeUnit(85, '%'), '85%'],
  [displayNewLines('Pads <half worn, 3 < 4'), 'Pads &lt;half worn, 3 &lt; 4'],
  [
    displayNewLines('<small leak>\n<b class="x">Now</b><br/>'),
    '&lt;small leak><br><b class="x">Now</b><br/>',
  ],
  [truncateText('The white van of the night shift', 15), 'The white van…'],
])('turns %j into %j', (text, expected) => {
  expect(text).toBe(expected);
});

describe('PaymentAliasPipe', () => {
  const pipe = new PaymentAliasPipe();
  const own = { id: 1, userId: 7, paymentType: 1, cardType: 1, last4: '4242', preferred: true };
  // Card type 7 has no brand in the pipe's table, which leads to the name "Unknown".
  const ownOfVehicle = { ...own, id: 2, vehicleId: 30, cardType: 7 };
  // Belongs to user 8, while the filter is called for user 7. It can therefore be offered only
  // within an organisation or as the fallback.
  const payers = { id: 3, userId: 8, paymentType: 2, typeName: 'PayPal', preferred: true };
  const methods = [own, ownOfVehicle, payers];

  it('adds a name to each method without changing the records', () => {
    const names = pipe.transform(methods, true).map(({ paymentAlias }) => paymentAlias);
    expect(names).toEqual([
      'Default (Visa ending in 4242)',
      'Default (Unknown ending in 4242)',
      'Default (PayPal)',
    ]);
    // The name must be added to a copy, since callers still hold the original records.
    expect(own).not.toHaveProperty('paymentAlias');
  });

  const organisation: OrgContext = { id: 1, organizationId: 1, regionId: 0, hubId: 0 };
  // The last column has the ids expected for user 7. In the fourth row, the user's only method
  // belongs to a vehicle and is dropped, so the payer's preferred method 3 steps in. In the fifth
  // there is no other user's method to fall back on.
  it.each([
    ["the user's own methods", methods, false, null, [1]],
    ["the user's own methods and those of vehicles", methods, true, null, [1, 2]],
    ['those of the organisation', methods, false, organisation, [1, 3]],
    ['the default of the payer if the user has no method', [ownOfVehicle, payers], false, null, [3]],
    ['nothing if nobody pays', [ownOfVehicle], false, null, []],
  ])('offers %s', (_, all, includeVehicleMethods, context, ids) => {
    expect(pipe.filter(all, 7, includeVehicleMethods, context).map(({ id }) => id)).toEqual(ids);
  });
});

describe('SchedulingWindowPipe', () => {
  // Built in local time, which is also how the pipe formats it, so the texts don't depend on the
  // machine's time zone.
  const ten = new Date(2030, 0, 7, 10).getTime();
  // One hour before ten and two and a half hours after it give 9:00 AM to 12:30 PM.
  const window = { market: 'default', pre: 1, post: 2.5, fleet: false };

  // An undefined last value selects the parameter's default, true. A fleet job gets the range only
  // if the window has its fleet flag set, and an empty window counts as none.
  it.each([
    ['9:00 AM to 12:30 PM', window, false, undefined],
    ['10:00 AM', window, true, undefined],
    ['9:00 AM to 12:30 PM', { ...window, fleet: true }, true, true],
    ['10:00 AM', window, false, false],
    ['10:00 AM', {}, false, undefined],
  ])('shows %s', (expected, schedulingWindow, isFleet, useWindow) => {
    const constants = { getSchedulingWindow: () => schedulingWindow };
    TestBed.configureTestingModule({ providers: [{ provide: ConstantsService, useValue: constants }] });
    const pipe = TestBed.inject(SchedulingWindowPipe);
    // The locale data may put a narrow no-break space before AM and PM, so all white space is made
    // plain before the comparison.
    expect(pipe.transform(ten, 'seattle', isFleet, useWindow).replace(/\s/g, ' ')).toBe(expected);
  });
});
