/*
 * Plays through the garage of a customer and of a fleet master in a browser: adding, labelling and
 * removing vehicles, booking the work they need, and searching a long list. Small locator helpers
 * tell open vehicles from closed ones by their expanded state, and `findByPlate` covers the first
 * step of adding. `garageOf` builds replies for garages of a chosen size. The tests replace or
 * delay replies around single steps, so the order of setting up a reply, acting and taking the
 * reply away again decides which request is affected.
 */
import type { Page } from '@playwright/test';
import { accounts } from '../sandbox/accounts.ts';
import {
  answer,
  carryOutAndLose,
  expect,
  expectAccessible,
  sent,
  signIn,
  submitLogin,
  test,
} from './test.ts';

const dialog = (page: Page) => page.getByRole('dialog');
/**
 * Finds closed vehicles. Once a vehicle is opened it no longer matches, so a hidden result can
 * mean that it is open or that it is not listed.
 */
const vehicle = (page: Page, name: string | RegExp) => page.getByRole('button', { name, expanded: false });
const open = (page: Page) => page.getByRole('button', { expanded: true });
/**
 * The exact name also respects case, which keeps this button apart from the one called 'Add
 * vehicle' in the fleet master's dialog.
 */
const addVehicle = (page: Page) => page.getByRole('button', { name: 'Add Vehicle', exact: true });
const heading = (page: Page) => page.getByRole('heading', { name: 'Garage', exact: true });
const total = (page: Page) => page.getByText('Total:');

/**
 * Stops at the step that shows the specifications found for the plate. The callers press Next
 * themselves, since some go back from there.
 */
async function findByPlate(page: Page, license: string): Promise<void> {
  await addVehicle(page).click();
  await dialog(page).getByLabel('Select your state').click();
  await page.getByRole('option', { name: 'WA', exact: true }).click();
  await dialog(page).getByLabel('Enter your license').fill(license);
  await dialog(page).getByRole('button', { name: 'Next' }).click();
}

/** A reply with the given number of vehicles. The last one has the highest id. */
function garageOf(count: number): object {
  // Ids and labels count from 1, and the makes alternate: Car 1 is a Honda, Car 2 a Ford. Half of
  // a garage with an even count is therefore found by searching for one make.
  const vehicles = Array.from({ length: count }, (_, index) => ({
    id: index + 1,
    year: 2015,
    make: index % 2 ? 'Ford' : 'Honda',
    model: 'Fleet',
    label: `Car ${index + 1}`,
    vin: '1M8GDM9AXKP042788',
  }));
  return { responseCode: 100, user: { id: 1001, vehicles } };
}

test('a customer adds a vehicle, labels it and removes it, in spite of failures', async ({ page }) => {
  await signIn(page, 'newConsumer');
  await page.goto('/garage');
  await expect(page.getByText('No vehicles yet')).toBeVisible();
  await expectAccessible(page);

  await findByPlate(page, 'XYZ7701');
  await dialog(page).getByRole('button', { name: 'Next' }).click();
  const outage = await answer(page, '/user/addvehicle', { responseCode: 101 });
  // With the vehicle list failing as well, the page cannot find out whether the refused request
  // has added the vehicle, and it has to say so.
  const noList = await answer(page, '/user/getvehicles', {}, 500);
  await dialog(page).getByRole('button', { name: 'Add Vehicle' }).click();
  await expect(page.getByText("We don't know yet whether your request to add the vehicle")).toBeVisible();
  await page.getByRole('button', { name: 'OK' }).click();
  // Now the list can be read again while adding still fails. The page can see that the vehicle is
  // missing and gives the definite message.
  await noList.dispose();
  await dialog(page).getByRole('button', { name: 'Add Vehicle' }).click();
  await expect(page.getByText('We had trouble adding the vehicle. Please try again.')).toBeVisible();
  await page.getByRole('button', { name: 'OK' }).click();
  // The dialog has kept its entries through both failures, so the third press succeeds without
  // typing anything again.
  await outage.dispose();
  await dialog(page).getByRole('button', { name: 'Add Vehicle' }).click();

  // The only vehicle is open at once.
  await expect(open(page)).toBeVisible();
  // The button that opened the dialog has disappeared.
  await expect(heading(page)).toBeFocused();
  await expect(addVehicle(page)).toBeVisible();
  await expect(page.getByText('No vehicle health to report at this time.')).toBeVisible();
  await page.getByRole('button', { name: 'Add Label' }).click();
  await dialog(page).getByLabel('Label').fill('Weekend car');
  // The page shows the label before it is saved.
  const saved = page.waitForResponse('**/user/updatevehicle');
  await dialog(page).getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('button', { name: 'Weekend car' })).toBeVisible();
  // Lets the first save finish before the failing reply is set up, which could otherwise hit this
  // save and not the next.
  await saved;

  await answer(page, '/user/updatevehicle', { responseCode: 101 });
  await page.getByRole('button', { name: 'Weekend car' }).click();
  await dialog(page).getByLabel('Label').fill('Sunday car');
  await dialog(page).getByRole('button', { name: 'Save' }).click();
  await expect(page.getByText('We had trouble updating the vehicle label.')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Sunday car' })).toBeVisible();
  await expect(open(page)).toBeVisible();

  // The vehicle is removed, but the reply gets lost.
  await page.route('**/user/removevehicle', carryOutAndLose);
  await page.getByRole('button', { name: 'Delete' }).click();
  // The question names the label that was saved last. 'Sunday car' was refused, so it must not
  // appear here.
  await expect(page.getByRole('alertdialog')).toContainText('Weekend car - ');
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect(page.getByText('No vehicles yet')).toBeVisible();
  // The Delete button has gone along with the vehicle, so the focus needs a new place, as it did
  // after adding.
  await expect(heading(page)).toBeFocused();
});

test('a customer adds a vehicle while another one is open, and sees the new one', async ({ page }) => {
  await signIn(page, 'inspected');
  await page.goto('/garage');
  await vehicle(page, /Toyota RAV4/).click();
  await findByPlate(page, 'XYZ7701');
  // A locator is looked up anew at each use, so this one serves all steps of the dialog.
  const next = dialog(page).getByRole('button', { name: 'Next' });
  await next.click();
  const mileage = dialog(page).getByLabel('Enter vehicle mileage');
  await mileage.fill('61000');
  // The mileage belongs to the first car only.
  const back = dialog(page).getByRole('button', { name: 'Back' });
  // Two steps back lead from the mileage past the specifications to the plate, where a second car
  // is entered.
  await back.click();
  await back.click();
  await dialog(page).getByLabel('Enter your license').fill('XYZ7702');
  await next.click();
  // The plate step has a Next button, too. Without this wait, the following click could land there
  // while the second car is still being looked up.
  await dialog(page).getByRole('heading', { name: 'Confirm your vehicle specifications' }).waitFor();
  await next.click();
  // The 61000 typed for the first car must be gone, or it would be saved for the second.
  await expect(mileage).toHaveValue('');
  await dialog(page).getByRole('button', { name: 'Add Vehicle' }).click();
  await expect(vehicle(page, /Toyota RAV4/)).toBeHidden();
  await expect(open(page)).toBeVisible();
});

test('a customer cannot remove a vehicle with an open appointment', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/garage');
  await vehicle(page, /Honda CR-V/).click();
  // In this garage of several vehicles, opening one hides the others and the button for adding.
  // Closing it below brings both back.
  await expect(vehicle(page, /Subaru/)).toBeHidden();
  await expect(addVehicle(page)).toBeHidden();
  await page.getByRole('button', { name: 'Delete' }).click();
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect(page.getByText('There is an open appointment for this vehicle.')).toBeVisible();
  // After the refusal the vehicle is still there and open, and a click on its header closes it.
  await open(page).click();
  await expect(vehicle(page, /Subaru/)).toBeVisible();
  await expect(addVehicle(page)).toBeVisible();
});

test('a customer books the work that a vehicle needs, without one of its services', async ({ page }) => {
  // Triples the time limit, as this test goes through the whole booking with several failures on
  // the way.
  test.slow();
  await signIn(page, 'inspected');
  // The reply reports no error but contains no credentials, so the photo cannot be loaded and the
  // placeholder is expected.
  await answer(page, '/job/getphotocredentials', { responseCode: 100 });
  // The work has no card yet, so the one that is shown has to pay.
  await page.request.post('/sandbox/staff/jobRequests/605', { data: { paymentMethodId: 0 } });
  await page.goto('/garage');
  await expect(page.locator('app-vehicle-expansion img')).toHaveAttribute('src', /car-placeholder/);
  await vehicle(page, /RAV4/).click();
  // Inside the loop, `heading` is one of these texts and hides the helper of the same name.
  for (const heading of ['Action Required (1)', 'Action Suggested (2)', 'No Issues Found (3)'])
    await expect(page.getByRole('heading', { name: heading })).toBeVisible();
  await expectAccessible(page);
  const schedule = page.getByRole('button', { name: 'Schedule service' });
  // The locator looks for a part of the name and so finds both the singular and the plural. The
  // text has to match in full and is plural, as several services are chosen.
  await expect(schedule).toHaveText('Schedule services');
  const totalOfAll = await total(page).textContent();

  // The price for an earlier choice arrives last, and changes nothing.
  const late = Promise.withResolvers<null>();
  // Holds back the price for a single service until `late` is resolved. Three services are chosen
  // at first: without the battery there are two, without the oil change one, whose price is held,
  // and with the oil change again two, whose price comes through at once.
  await page.route('**/transaction/getquote', async (route) => {
    const reply = await route.fetch();
    if ((route.request().postDataJSON() as { serviceIds: number[] }).serviceIds.length === 1)
      await late.promise;
    await route.fulfill({ response: reply });
  });
  const service = (name: string) => page.getByRole('checkbox', { name });
  await service('Battery Replacement').uncheck();
  await service('Full Synthetic Oil Change').uncheck();
  // While the price of the current choice is outstanding, nothing can be scheduled.
  await expect(schedule).toBeDisabled();
  await service('Full Synthetic Oil Change').check();
  await expect(schedule).toBeEnabled();
  const wanted = await total(page).textContent();
  // Makes sure that the price of the two services has replaced that of all three, since the later
  // comparison would mean little otherwise.
  expect(wanted).not.toBe(totalOfAll);
  // Starts waiting before the gate opens, so the late reply cannot slip past. `finished` then
  // waits until its body has arrived, too.
  const reply = page.waitForResponse('**/transaction/getquote');
  late.resolve(null);
  await (await reply).finished();
  // If the late price changed anything, the next frame would show it.
  await page.evaluate(() => new Promise(requestAnimationFrame));
  await expect(total(page)).toHaveText(wanted ?? '');

  await schedule.click();
  const next = page.getByRole('button', { name: 'Next' });
  // A time is chosen in advance once the times have loaded. Going on before that would end at the
  // missing time.
  await expect(page.getByRole('radio', { checked: true }).first()).toBeVisible();
  // The second click of a double click must not book something that the customer has not read yet.
  await next.dblclick();
  await expect(page.getByText('Visa ending in 3005')).toBeVisible();
  await page.getByRole('button', { name: 'Back' }).click();
  // Two presses before the page is drawn again must not do so either.
  await expect(next).toBeEnabled();
  // Both clicks run in one synchronous call inside the page, so it cannot be drawn between them. A
  // double click by the mouse consists of separate events and would not test this.
  await next.evaluate((button: HTMLElement) => [button.click(), button.click()]);
  await expect(page.getByText('Visa ending in 3005')).toBeVisible();
  await expectAccessible(page);

  const book = page.getByRole('button', { name: 'Book appointment' });
  // Two different refusals lead to two different messages: for code 305 the customer is asked to
  // pick another time, for 101 there is a general one. After either, the same button must still
  // work.
  const taken = await answer(page, '/job/updatejobrequest', { responseCode: 305 });
  await book.click();
  await expect(page.getByText('Please go back and pick another time.')).toBeVisible();
  await taken.dispose();
  const partly = await answer(page, '/job/updatejobrequest', { responseCode: 101 });
  await book.click();
  await expect(page.getByText("We couldn't schedule your service.")).toBeVisible();
  await partly.dispose();

  // The appointment is made, but the reply gets lost.
  await page.route('**/job/updatejobrequest', carryOutAndLose);
  // Recorded before the click and read after the page has changed, because the click itself takes
  // the customer away.
  const booking = sent(page, '/job/updatejobrequest');
  await book.click();
  await expect(page).toHaveURL('/appointments');
  const { jobRequest } = (await booking) as { jobRequest: { services: { name: string }[] } };
  // The payment method of the work was set to 0 at the start, so the 5 must come from the card
  // that the last step showed.
  expect(jobRequest).toMatchObject({
    paymentMethodId: 5,
    locationNotes: 'Next to the blue fence',
    locationKeyDetails: 'I will be there',
  });
  // An exact list: the battery that was unchecked at the beginning must still be missing after all
  // the steps back and failed attempts.
  expect(jobRequest.services.map(({ name }) => name)).toEqual([
    'Front Brake Pads and Rotors',
    'Full Synthetic Oil Change',
  ]);
  const appointment = page.getByRole('tabpanel').filter({ hasText: 'RAV4' });
  await expect(appointment).toContainText('Full Synthetic Oil Change');
  await expect(appointment).not.toContainText('Battery Replacement');
});

test('a customer cannot book without a service or a time', async ({ page }) => {
  await signIn(page, 'consumer');
  // Without providers there are no times to choose from, which the end of this test relies on.
  await answer(page, '/job/getavailability', { responseCode: 100, providers: [] });
  await page.goto('/garage?vehicleId=1');
  const schedule = page.getByRole('button', { name: 'Schedule service' });
  const brakes = page.getByRole('checkbox', { name: 'Front Brake Pads' });
  await brakes.uncheck();
  await expect(total(page)).toHaveText('Total: $0.00');
  await page.reload();
  // The choice of services outlives a reload, so the customer does not book a service that they
  // had already taken out.
  await expect(brakes).not.toBeChecked();
  await expect(schedule).toBeDisabled();

  // The reply carries the same code as successful ones but no price. The page must treat it as a
  // failed quote and not as a price of nothing.
  const outage = await answer(page, '/transaction/getquote', { responseCode: 100 });
  await brakes.check();
  await expect(page.getByText('Error getting a quote for you job request.')).toBeVisible();
  await expect(schedule).toBeDisabled();
  await outage.dispose();
  await page.getByRole('button', { name: 'Try again' }).click();
  await schedule.click();
  await page.getByRole('button', { name: 'Next' }).click();
  // Next is pressed without a time. The customer gets a message and stays at the same step.
  await expect(page.getByText('Your time was not selected.')).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Select Time' })).toBeVisible();
});

test('a customer loads again what the garage could not load', async ({ page }) => {
  await signIn(page, 'consumer');
  for (const [tab, path, content] of [
    ['Vehicle Health', '/job/getlatestchecklist', 'Front Brake Pads'],
    ['Past Jobs', '/job/findjobs', 'Synthetic Oil Change'],
  ]) {
    // The failure has to be in place before the page loads, and gone before Try again is pressed.
    // Each round loads the page anew, so nothing is left over from the other tab.
    const outage = await answer(page, path, {}, 500);
    await page.goto('/garage?vehicleId=1');
    await page.getByRole('tab', { name: tab }).click();
    const tryAgain = page.getByRole('button', { name: 'Try again' });
    await tryAgain.waitFor();
    await outage.dispose();
    await tryAgain.click();
    await expect(page.getByText(content).first()).toBeVisible();
  }
});

test('a customer opens a past job by a link that leads through the sign-in', async ({ page }) => {
  // Allows animations, so the job has to come into view and the dialogs have to close with motion,
  // as they do for most visitors.
  await page.emulateMedia({ reducedMotion: 'no-preference' });
  await page.goto('/garage?jobId=401');
  await expect(page).toHaveURL('/login');
  await submitLogin(page, accounts.consumer.email);
  // The sign-in has to lead back to the full address. Without the `jobId`, the garage would open
  // but not the job.
  await page.waitForURL('/garage?jobId=401');
  const job = page.getByRole('button', { name: /Synthetic Oil Change, Diagnostic Inspection/ });
  await expect(job).toHaveAttribute('aria-expanded', 'true');
  await expect(page.getByRole('button', { name: 'Receipt' })).toBeInViewport();
  await expect(page.getByRole('button', { name: 'Photo 1' })).toBeVisible();
  // Waits for the download from before the click, as the event could otherwise be missed.
  const receipt = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Receipt' }).click();
  await receipt;
  await page.getByRole('button', { name: 'Service report' }).click();
  // The dialog that was open while the receipt was made may still be closing.
  const report = page.getByRole('dialog', { name: 'Service Report' });
  await expect(report).toContainText('Front brake pads');
  await report.getByRole('button', { name: 'Close' }).first().click();

  await page.getByRole('button', { name: '2018 Honda CR-V EX', exact: true }).click();
  await vehicle(page, /Subaru/).click();
  // The Honda was left on its past jobs. Another vehicle must start with its health and not take
  // over that tab.
  await expect(page.getByRole('tab', { name: 'Vehicle Health' })).toHaveAttribute('aria-selected', 'true');
});

test('a vehicle that was added on another device is in the garage, too', async ({ page }) => {
  await signIn(page, 'consumer');
  // Set up after the sign-in, so the three vehicles are news to the browser. The garage has to ask
  // for the user again and not rely on what it got at the sign-in.
  await answer(page, '/user/getuser', garageOf(3));
  await page.goto('/garage');
  await expect(page.locator('app-vehicle-expansion').last()).toContainText('Car 3');
});

test('a garage of 300 vehicles is searched and leafed through', async ({ page }) => {
  await answer(page, '/user/getuser', garageOf(300));
  await signIn(page, 'consumer');
  await page.goto('/garage?vehicleId=276');
  await expect(open(page)).toHaveCount(1);
  await expect(page.getByRole('tab', { name: 'Vehicle Details' })).toBeVisible();
  const search = page.getByRole('searchbox', { name: 'Filter by Vehicle' });
  // The search belongs to the list, so it is missing while a vehicle is open.
  await expect(search).toBeHidden();

  await open(page).click();
  const rows = page.locator('app-vehicle-expansion');
  const current = page.getByRole('navigation', { name: 'Pages of vehicles' }).locator('[aria-current]');
  // Closing the vehicle shows the page that contains it. With 25 on a page, the first 11 pages end
  // at Car 275, so Car 276 is the first on page 12 and Car 300 the last.
  await expect(current).toHaveText('12');
  await expect(rows).toHaveCount(25);
  await expect(rows.last()).toContainText('Car 300');
  await expectAccessible(page);

  await search.fill('honda');
  // A new search starts at page 1, since page 12 does not exist in a result of 150 Hondas, which
  // fill 6 pages.
  await expect(current).toHaveText('1');
  // Typed in capitals to show that case does not matter. With a single result there are no pages
  // to mark as current.
  await search.fill('CAR 276');
  await expect(rows).toHaveCount(1);
  await expect(current).toHaveCount(0);
  // The search finds the vehicle that was open before, but it must not open it again.
  await expect(open(page)).toHaveCount(0);
  await search.fill('bicycle');
  await expect(page.getByText('No vehicles found.')).toBeVisible();
});

test('a customer searches the garage while it loads again after a removal, and the text stays', async ({
  page,
}) => {
  await answer(page, '/user/getuser', garageOf(30));
  await answer(page, '/user/removevehicle', { responseCode: 100 });
  await signIn(page, 'consumer');
  await page.goto('/garage?vehicleId=30');
  await page.getByRole('button', { name: 'Delete' }).click();
  const { promise: released, resolve: release } = Promise.withResolvers<null>();
  // Playwright tries the route that was added last first, so this one takes over from the reply
  // with 30 vehicles. It waits until the test has typed its search.
  await page.route('**/user/getuser', async (route) => {
    await released;
    await route.fulfill({ json: garageOf(28) });
  });
  await page.getByRole('button', { name: 'Confirm' }).click();
  const search = page.getByRole('searchbox', { name: 'Filter by Vehicle' });
  await search.fill('car 29');
  // Although the new list is still on its way, the search works on the vehicles already known. The
  // list of one pattern also demands exactly one row.
  await expect(page.locator('app-vehicle-expansion')).toHaveText([/Car 29/]);
  release(null);
  // The new list ends at Car 28, so the search that has just found Car 29 now finds nothing.
  await expect(page.getByText('No vehicles found.')).toBeVisible();
  await expect(search).toHaveValue('car 29');
});

test("a master sees the employees' vehicles after their own, each vehicle once", async ({ page }) => {
  const transit = { year: 2020, make: 'Ford', model: 'Transit' };
  const own = { ...transit, id: 11, label: 'Van 1' };
  const user = { id: accounts.fleetMaster.userId, fleet: true, master: true, state: 'WA', vehicles: [own] };
  await answer(page, '/user/getuser', { responseCode: 100, user });
  await signIn(page, 'fleetMaster');
  const failing = await answer(page, '/user/getminions', { responseCode: 101 });
  await page.goto('/garage');
  await expect(page.getByText('Failed to load employees')).toBeVisible();
  // The master's own vehicles must show even though those of the employees could not be loaded.
  await expect(page.locator('app-vehicle-expansion')).toHaveText([/Van 1/]);
  // The message of the first failure is still on the page. Waiting for the second reply makes the
  // next check follow the second failure.
  const secondTry = page.waitForResponse('**/user/getminions');
  await page.getByRole('button', { name: 'Try again' }).click();
  await secondTry;
  await expect(page.getByText('Failed to load employees')).toBeVisible();
  await failing.dispose();

  const shared = { ...transit, id: 12, label: 'Van 2' };
  // Van 2 belongs to both employees and Van 1 also to the master. Five entries are thus three
  // vehicles, and the list must show each id once, the master's own first.
  const minions = [
    { id: 2101, vehicles: [shared, own] },
    { id: 2102, vehicles: [shared, { ...transit, id: 13, label: 'Truck', extraInfo: '{}' }] },
  ];
  await answer(page, '/user/getminions', { responseCode: 100, minions });
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.locator('app-vehicle-expansion')).toHaveText([/Van 1/, /Van 2/, /Truck/]);

  // The vehicle has been given to another employee in the meantime.
  await answer(page, '/user/fetchvehicle', { responseCode: 100, vehicle: { userId: 2103 } });
  // The save must go to employee 2103, whom the vehicle was fetched with, and not to 2102 from the
  // loaded list.
  const renamed = sent(page, '/user/updatevehicle');
  await page.getByRole('button', { name: 'Truck' }).click();
  await dialog(page).getByLabel('Label').fill('Pickup');
  await answer(page, '/user/updatevehicle', { responseCode: 100, fetchDate: '2027-01-01 10:00:00' });
  await dialog(page).getByRole('button', { name: 'Save' }).click();
  await expect(page.locator('app-vehicle-expansion')).toHaveText([/Van 1/, /Van 2/, /Pickup/]);
  expect(await renamed).toMatchObject({ userId: 2103, label: 'Pickup' });
  // The Truck was loaded with `extraInfo`, and the save has to leave it out.
  expect(await renamed).not.toHaveProperty('extraInfo');

  // A colleague has removed a vehicle in the meantime.
  await answer(page, '/user/fetchvehicle', { responseCode: 100, vehicle: { inactive: true } });
  await page.getByRole('button', { name: 'Van 1' }).click();
  await dialog(page).getByLabel('Label').fill('Minivan');
  await dialog(page).getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('alert')).toContainText('This vehicle has been removed');
  // The removed vehicle disappears, and the other two keep their order and the new label.
  await expect(page.locator('app-vehicle-expansion')).toHaveText([/Van 2/, /Pickup/]);

  // The list is shown again, even if the new vehicle can't be loaded yet.
  await answer(page, '/user/getuser', {}, 500);
  await addVehicle(page).click();
  // A fleet master gets a different dialog from a customer, with other names and a lookup button,
  // so `findByPlate` does not fit here.
  await dialog(page).getByLabel('License Plate').fill('XYZ7702');
  await dialog(page).getByRole('button', { name: 'License lookup' }).click();
  await dialog(page).getByRole('button', { name: 'Add vehicle' }).click();
  await expect(page.getByText('Vehicle added successfully.')).toBeVisible();
  // Adding succeeded but loading the user failed, so the list shows the two vehicles known before
  // and not an error in their place.
  await expect(page.locator('app-vehicle-expansion')).toHaveCount(2);
});
