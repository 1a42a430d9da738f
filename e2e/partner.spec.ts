/*
 * Enrols visitors in partner programmes, paid by card or without one, up to the login and the
 * benefits page, and checks a zip code and address for service. The helpers open a form, fill it
 * in and press the button, but leave the outcome to the test. Many tests then stub, hold or lose a
 * reply, and compare what the visitor reads with the number of requests sent. Routes and listeners
 * therefore have to be in place before the press that triggers them. A repeated press must
 * continue the enrolment, not create a second account, car, card or membership.
 */
import type { Page, Route } from '@playwright/test';
import { accounts, demoPassword } from '../sandbox/accounts.ts';
import {
  answer,
  carryOutAndLose,
  collect,
  expect,
  expectAccessible,
  holdReplies,
  loseReply,
  noticeDialog,
  pressInVain,
  sent,
  submitLogin,
  test,
} from './test.ts';

/**
 * `fillIn` enters this address and password by default, and later logins use them again, so both
 * places must agree.
 */
const email = 'anne@example.org';
const password = 'secret';

/**
 * `place` counts from 0 among lists of the same name. The enrolment form has two State lists while
 * the plate search is open: 0 belongs to the plate, 1 to the address. Without `nth`, Playwright
 * would refuse to click one of two matches.
 */
async function choose(page: Page, list: string, option: string, place = 0): Promise<void> {
  await page.getByRole('combobox', { name: list }).nth(place).click();
  await page.getByRole('option', { name: option }).click();
}

/**
 * Uses the state that is already chosen, and returns before the look-up has ended, because callers
 * expect different outcomes.
 */
async function findCar(page: Page, plate: string): Promise<void> {
  await page.getByRole('textbox', { name: 'License Plate' }).fill(plate);
  await page.getByRole('button', { name: 'Lookup Vehicle' }).click();
}

async function describeCarAndPlace(page: Page, { address = '12 Pine Street', zip = '98104' } = {}) {
  await choose(page, 'State', 'WA');
  await findCar(page, 'ABC123');
  // The enrol button is disabled during a look-up, so the car has to be there before the form is
  // used further.
  await expect(page.getByRole('button', { name: 'Remove this car' })).toBeVisible();
  await page.getByLabel('Address', { exact: true }).fill(address);
  await page.getByLabel('City').fill('Seattle');
  await choose(page, 'State', 'WA', 1);
  // The location's Zip comes before the card's, if there is one; `fillInCard` takes the last.
  await page.getByLabel('Zip', { exact: true }).first().fill(zip);
}

/**
 * Whatever isn't named here is passed on as part of the place: `{ zip: '98357' }` changes the zip
 * and keeps 12 Pine Street. The password goes into both fields, so they match.
 */
async function fillIn(
  page: Page,
  { mail = email, secret = password, ...place }: Record<string, string> = {},
): Promise<void> {
  // The apostrophe and the trailing blank are deliberate input: such a name must get through the
  // enrolment.
  await page.getByLabel('Full Name').fill("Anne O'Brien ");
  await page.getByLabel('Email', { exact: true }).fill(mail);
  await page.getByLabel('Cell Phone').fill('2065550123');
  await describeCarAndPlace(page, place);
  await page.getByLabel('Password', { exact: true }).fill(secret);
  await page.getByLabel('Confirm Password', { exact: true }).fill(secret);
}

/**
 * The number decides the outcome in the sandbox: the one ending in 0002 is refused when it is
 * verified, 0341 only when it is charged, and 4111 1111 1111 1111 passes.
 */
async function fillInCard(page: Page, number: string): Promise<void> {
  await page.getByLabel('Cardholder Name').fill('Anne OBrien');
  await page.getByLabel('Card Number').fill(number);
  await page.getByLabel('Exp. MM').fill('12');
  await page.getByLabel('Exp. YYYY').fill('2040');
  await page.getByLabel('CVV').fill('123');
  // The location has a "Zip" field, too.
  await page.getByLabel('Zip', { exact: true }).last().fill('98104');
}

/**
 * Doesn't wait for a result, so it serves both refused and successful attempts.
 */
const enroll = (page: Page) => page.getByRole('button', { name: 'Enroll Me!' }).click();

/** Returns the line with the car that will be enrolled. */
const car = (page: Page) =>
  page.getByRole('status').filter({ has: page.getByRole('button', { name: 'Remove this car' }) });

async function describeFocus(page: Page): Promise<void> {
  await page.getByRole('radio', { name: 'Make, Model, Year' }).check();
  // Switching to this choice must start with an empty year. A test that has described a car before
  // would otherwise pass with the former selection.
  await expect(page.getByRole('combobox', { name: 'Year' })).toHaveText('');
  await choose(page, 'Year', '2015');
  await choose(page, 'Make', 'Ford');
  await choose(page, 'Model', 'Focus');
  await expect(car(page)).toContainText('2015 Ford Focus');
}

/** Opens the enrolment form of the programme that is paid by card. */
async function openPaid(page: Page): Promise<void> {
  await page.goto('/prevalo/partner/halvoren');
  await page.getByRole('link', { name: 'Enroll Now!' }).first().click();
  await page.getByRole('button', { name: 'Sign Me Up' }).click();
}

/** Opens the enrolment form of the programme that needs no card. */
async function openPrepaid(page: Page): Promise<void> {
  await page.goto('/maintenance/partner/pellow');
  await choosePlan(page, 'Essential, 1 year');
}

/**
 * Separate from `openPrepaid`, so that a test can go back in the history and choose another plan
 * without loading the page anew.
 */
async function choosePlan(page: Page, plan: string): Promise<void> {
  await page.getByRole('radio', { name: 'Car', exact: true }).check();
  await page.getByRole('radio', { name: plan }).check();
  await page.getByRole('button', { name: 'Enroll Now!' }).click();
  await page.getByRole('button', { name: 'Sign Me Up' }).click();
}

test('a visitor enrols by an agent’s link, and replaces a refused card', async ({ page }) => {
  test.slow();
  // On a screen this small a message can lie outside the visible part, so `toBeInViewport` shows
  // that the form scrolls to it.
  await page.setViewportSize({ width: 360, height: 640 });
  await page.goto('/prevalo/partner/halvoren?agentId=77');
  await expect(page.getByText('The Benefit of Efficiency For Halvoren')).toBeVisible();
  await expect(page.getByText('Price $89.50/year!')).toBeVisible();
  await expectAccessible(page);
  await page.getByRole('link', { name: 'Enroll Now!' }).first().click();
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Sign Me Up' }).click();

  // Pressed on an empty form: the first invalid field gets the focus, and the messages appear
  // without any request being needed.
  await enroll(page);
  await expect(page.getByLabel('Full Name')).toBeFocused();
  await expect(page.getByText('Passwords must match')).toBeVisible();
  await fillIn(page);
  await fillInCard(page, '4000 0000 0000 0002');
  await expectAccessible(page);

  // Covers the three presses that follow: refused card, failed enrolment, success. The account
  // from the first one must be used again, hence the single request at the end.
  const people = collect(page, '/user/createuser');
  await enroll(page);
  await expect(page.getByText("We weren't able to verify your credit card.")).toBeInViewport();
  // A refused card is cleared, so the visitor has to enter a whole new one.
  await expect(page.getByLabel('Card Number')).toHaveValue('');
  await fillInCard(page, '4111 1111 1111 1111');
  // The HTTP request succeeds here, but the code in the body is 200 and not the 100 of a
  // successful reply, which the form must treat as a failure.
  const refusal = await answer(page, '/user/enrollmember', { responseCode: 200 });
  await enroll(page);
  await expect(page.getByText('Something went wrong! Please try again!')).toBeInViewport();
  await refusal.dispose();
  const request = sent(page, '/user/enrollmember');
  await enroll(page);
  // The agent comes from the query of the link and stays a string, while the other ids are
  // numbers.
  expect(await request).toMatchObject({
    membershipCode: 1002,
    brokerId: 1000,
    pricingPlanId: 1002,
    agentId: '77',
  });
  expect(people).toHaveLength(1);

  await expect(page).toHaveURL('/login');
  // The message and the prefilled address must outlast a reload, not just the change of page.
  await page.reload();
  await expect(page.getByText("You're enrolled in the Vidadi Prevalo Program.")).toBeVisible();
  await expect(page.getByLabel('Email')).toHaveValue(email);
  await submitLogin(page, email, password);
  await expect(page).toHaveURL('/benefits');
  await expect(page.getByText('No-start service')).toBeVisible();
  await expectAccessible(page);
});

test('a visitor compares plans for a truck, and enrols without a card', async ({ page }) => {
  // The card fields need this token. With the request failing, the test passes only if a prepaid
  // programme gets by without it.
  await answer(page, '/transaction/getclienttoken', {}, 500);
  await page.goto('/maintenance/partner/trosmerick');
  await page.getByRole('button', { name: 'Enroll Now!' }).click();
  await expect(page.getByText('Vehicle type is required')).toBeVisible();
  await page.getByRole('radio', { name: 'Car', exact: true }).check();
  await expect(page.getByText('$239.90')).toBeVisible();
  // The price follows the vehicle type at once: $239.90 for a car becomes $280.10 for a truck with
  // the same plan.
  await page.getByRole('radio', { name: 'Truck/SUV' }).check();
  await expect(page.getByText('$280.10')).toBeVisible();
  await page.getByRole('radio', { name: 'Complete, 2 years' }).check();
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Enroll Now!' }).click();
  await expect(page.getByText('Trosmerick Price')).toBeVisible();
  await expect(page.getByText('$695.10 for 2 years')).toBeVisible();
  await page.getByRole('button', { name: 'Sign Me Up' }).click();

  await fillIn(page);
  await expect(page.getByText('Payment Method')).toBeHidden();
  const request = sent(page, '/user/enrollmember');
  await enroll(page);
  expect(await request).toMatchObject({ membershipCode: 1008, brokerId: 1002, prePaid: true });
  // `toMatchObject` ignores additional properties, so the absence of an agent needs its own check.
  // Awaiting the same promise twice gives the same body.
  expect(await request).not.toHaveProperty('agentId');
  await expect(page).toHaveURL('/login');
});

test('a visitor outside the service area enrols with another address and car', async ({ page }) => {
  await openPrepaid(page);
  await fillIn(page, { zip: '98357' });
  // Both lists span the two attempts, the one with the unserved zip and the one after it.
  const [people, cars] = [collect(page, '/user/createuser'), collect(page, '/user/addvehicle')];
  await enroll(page);
  await expect(page.getByText("we haven't quite made it to your zip code yet")).toBeInViewport({ ratio: 1 });
  // The second click of an impatient visitor must not spoil the confirmation.
  await page.getByRole('button', { name: 'Let Me Know!' }).dblclick();
  await expect(page.getByText("Thanks! We'll let you know")).toBeVisible();

  await page.getByLabel('Zip', { exact: true }).fill('98104');
  // The promise's resolver serves as the route handler: the request stops there, and `search`
  // yields its route, until `continue()` lets it go. `times: 1` leaves later look-ups alone.
  const search = new Promise<Route>((held) => page.route('**/user/lookupvehicle', held, { times: 1 }));
  await findCar(page, 'XYZ789');
  const heldUp = await search;
  // Enrolling during the search could submit a car other than the one the visitor is looking for.
  await expect(page.getByRole('button', { name: 'Enroll Me!' })).toBeDisabled();
  await heldUp.continue();
  const saved = page.waitForResponse('**/user/addvehicle');
  const request = sent(page, '/user/enrollmember');
  await enroll(page);
  const { vehicleId } = (await (await saved).json()) as { vehicleId: number };
  // The first attempt had already saved ABC123. The enrolment must name only the car that replaced
  // it, by the id from the reply.
  expect(await request).toMatchObject({ vehicles: [vehicleId] });
  expect(cars.map(({ license }) => license)).toEqual(['ABC123', 'XYZ789']);
  expect(people).toHaveLength(1);
  await expect(page).toHaveURL('/login');
});

test('a visitor enrols with the car that the form shows, not with an incomplete one', async ({ page }) => {
  await page.setViewportSize({ width: 360, height: 640 });
  await openPrepaid(page);
  await fillIn(page);
  // A plate typed over a found car, without a new look-up, leaves open which car is meant, so the
  // form refuses it.
  await page.getByRole('textbox', { name: 'License Plate' }).fill('XYZ789');
  await enroll(page);
  const missing = page.getByText('Please find your vehicle by the license plate');
  await expect(missing).toBeInViewport();

  // The code reports success, but the model is missing. Such a car counts as not found.
  const nameless = { responseCode: 100, vehicle: { year: 2015, make: 'Ford' } };
  const lookUps = await answer(page, '/user/lookupvehicle', nameless);
  await findCar(page, 'XYZ789');
  await expect(page.getByText("We couldn't find your vehicle.")).toBeVisible();
  const people = collect(page, '/user/createuser');
  await enroll(page);
  await expect(missing).toBeInViewport();
  // The missing car must stop the enrolment before an account is created for it.
  expect(people).toEqual([]);

  await lookUps.dispose();
  await findCar(page, 'XYZ789');
  await expect(car(page)).toBeInViewport();
  await expect(car(page)).toContainText('XYZ789');
  await expect(missing).toBeHidden();

  await describeFocus(page);
  await expect(car(page)).not.toContainText('XYZ789');
  await page.getByRole('radio', { name: 'License Plate' }).check();
  // With a car chosen by hand, a typed plate needs no look-up: it is sent as the licence of the
  // Ford Focus. After a look-up, as above, a new plate does need one.
  await page.getByRole('textbox', { name: 'License Plate' }).fill('KRT5120');
  const vehicle = sent(page, '/user/addvehicle');
  await enroll(page);
  expect(await vehicle).toMatchObject({ make: 'Ford', model: 'Focus', license: 'KRT5120' });
  await expect(page).toHaveURL('/login');
});

test('a visitor looks up a car after choosing one by hand, and can choose one again', async ({ page }) => {
  await openPrepaid(page);
  await describeFocus(page);
  // Holds the request that choosing a trim causes, so that its reply arrives after the visitor has
  // turned to another car.
  const engines = new Promise<Route>((held) => page.route('**/user/getvehicleengines', held, { times: 1 }));
  await choose(page, 'Trim', 'Sport');
  const heldUp = await engines;
  await page.getByRole('radio', { name: 'License Plate' }).check();
  // The location has a "Zip" field, too.
  await expect(page.getByRole('combobox', { name: 'State' })).toHaveCount(2);
  await choose(page, 'State', 'WA');
  await findCar(page, 'ABC123');
  await expect(car(page)).not.toContainText('Ford Focus');
  await page.getByRole('radio', { name: 'Make, Model, Year' }).check();
  const answered = page.waitForResponse('**/user/getvehicleengines');
  await heldUp.continue();
  // The next line would pass at once if the reply were still on its way, so this wait gives the
  // check its meaning.
  await answered;
  await expect(car(page)).not.toContainText('Ford Focus');

  await describeFocus(page);
  await page.getByRole('button', { name: 'Remove this car' }).click();
  // The pressed button disappears together with the car, so the focus has to move somewhere useful
  // for keyboard users.
  await expect(page.getByRole('heading', { name: 'Your Car' })).toBeFocused();
  await describeFocus(page);
});

test('a visitor confirms an unknown address, and a changed one is checked again', async ({ page }) => {
  await openPrepaid(page);
  await fillIn(page, { address: '1 Nowhere Lane' });
  // Exactly one location may be saved in the end. The first address is only validated, so it must
  // not appear in this list.
  const places = collect(page, '/user/addlocation');
  await enroll(page);
  const dialog = page.getByRole('dialog');
  await expect(dialog).toContainText('We cannot validate this address.');
  await dialog.getByRole('button', { name: 'Update Address' }).click();
  await expect(page.getByLabel('Address', { exact: true })).toBeFocused();
  await page.getByLabel('Address', { exact: true }).fill('2 Nowhere Lane');
  await enroll(page);
  const confirm = dialog.getByRole('button', { name: 'Address is correct' });
  // Pressed before the box is ticked: the dialog stays open and asks for the confirmation.
  await confirm.click();
  await expect(dialog.getByText('Please confirm that address is correct!')).toBeVisible();
  await expectAccessible(page);
  await dialog.getByLabel('I confirm that this is a valid address.').check();
  await confirm.click();
  await expect(page).toHaveURL('/login');
  // `override` tells the backend that the visitor vouches for an address it couldn't validate.
  expect(places).toEqual([expect.objectContaining({ address: '2 Nowhere Lane', override: true })]);
});

test("a visitor who has left the form isn't asked about the address any more", async ({ page }) => {
  await openPrepaid(page);
  await fillIn(page, { address: '1 Nowhere Lane' });
  const release = await holdReplies(page, '/user/validatelocation');
  const check = page.waitForRequest('**/user/validatelocation');
  await enroll(page);
  // Takes the promise of the response without awaiting it: the reply is held until `release`, so
  // waiting here would block the test.
  const answered = (await check).response();
  await page.goBack();
  await expect(page.getByRole('button', { name: 'Sign Me Up' })).toBeVisible();
  release();
  // The reply has to be in before the check for a dialog, which would otherwise pass simply
  // because nothing has happened yet. The response is null if the request got none.
  await (await answered)?.finished();
  await noticeDialog(page);
  await expect(page.getByRole('dialog')).toBeHidden();
});

test('a visitor who already has an account is led to the login', async ({ page }) => {
  await openPrepaid(page);
  // The address exists, but the password entered is not that account's. With the right one, the
  // enrolment goes through, as a later test shows.
  await fillIn(page, { mail: accounts.consumer.email });
  await enroll(page);
  const error = page.getByText('A user already exists with this email address.');
  await expect(error).toBeInViewport();
  await error.getByRole('link', { name: 'Login' }).click();
  await expect(page).toHaveURL('/login');
});

test('a visitor enrols once although all replies get lost', async ({ page }) => {
  const steps = ['/user/createuser', '/user/addvehicle', '/user/addlocation', '/user/enrollmember'];
  const requests = steps.map((path) => collect(page, path));
  await openPrepaid(page);
  await fillIn(page);
  // Each of the four requests reaches the backend, and its first reply is lost. The form has to
  // find out what was done instead of sending it again, which the counts of 1 verify.
  for (const path of steps) await page.route(`**/sandbox/api${path}`, carryOutAndLose, { times: 1 });
  await enroll(page);
  await expect(page).toHaveURL('/login');
  expect(requests.map((bodies) => bodies.length)).toEqual([1, 1, 1, 1]);

  await submitLogin(page, email, password);
  await expect(page).toHaveURL('/benefits');
  // Shows that the membership really exists, not merely that the form believed so.
  await expect(page.getByRole('heading', { name: 'Essential, 1 year' })).toBeVisible();
});

test('a visitor reloads the page during an enrolment, and keeps account and card', async ({ page }) => {
  test.slow();
  // The listeners stay with the page across reloads, so they count over all three rounds.
  const requests = ['/user/addvehicle', '/transaction/addpaymentmethod'].map((path) => collect(page, path));
  const fillInAll = async () => {
    await openPaid(page);
    await fillIn(page);
    await fillInCard(page, '4111 1111 1111 1111');
    await enroll(page);
  };
  /** The backend carries out the request, but its reply gets lost. */
  const isDone = (path: string) =>
    new Promise<void>((resolve) =>
      page.route(`**${path}`, (route) => route.fetch().then(() => resolve()), { times: 1 }),
    );
  // The first round is cut off once the card is saved, the second once the membership exists. The
  // third must finish with what is already there, without another car or card.
  for (const path of ['/transaction/addpaymentmethod', '/user/enrollmember']) {
    const cutOff = isDone(path);
    await fillInAll();
    // Reloading earlier could cancel the request before the backend has carried it out.
    await cutOff;
    await page.reload();
  }
  await fillInAll();
  await expect(page).toHaveURL('/login');
  expect(requests.map((bodies) => bodies.length)).toEqual([1, 1]);
  await submitLogin(page, email, password);
  await expect(page).toHaveURL('/benefits');
});

test('a visitor whose account is refused reads it, and continues with another plan', async ({ page }) => {
  // The account is created before the car is added, so this failure leaves a visitor with an
  // account but no membership.
  const outage = await answer(page, '/user/addvehicle', {}, 401);
  await openPrepaid(page);
  await fillIn(page);
  const people = collect(page, '/user/createuser');
  await enroll(page);
  await expect(page.getByText('Uh oh! Something went wrong! Please try again!')).toBeInViewport();
  // A 401 elsewhere could mean a trip to the login; here the visitor must stay with the form and
  // its message.
  await expect(page).toHaveURL('/maintenance/partner/signup');

  await outage.dispose();
  await page.goBack();
  await page.getByRole('button', { name: 'Sign Me Up' }).click();
  await expect(page.getByText(`Your account ${email} is ready.`)).toBeVisible();
  // The account is kept, so its fields aren't asked for again.
  await expect(page.getByLabel('Full Name')).toBeHidden();
  expect(people).toHaveLength(1);
});

test('a visitor cannot enrol without a price, and needs no card if it is free', async ({ page }) => {
  // The reply is successful but has no price. That must count as a failed load, not as free.
  const outage = await answer(page, '/user/getmembership', { responseCode: 100, membership: { code: 1002 } });
  await page.goto('/prevalo/partner/halvoren');
  await page.getByRole('link', { name: 'Enroll Now!' }).first().click();
  await expect(page.getByText('Uh oh, failed to fetch prevalo details.')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Sign Me Up' })).toBeHidden();

  await outage.dispose();
  // A price of 0, unlike a missing one, is valid and shown as "FREE!". The failing token request
  // below then shows that no card is needed.
  const membership = { code: 1003, name: 'Prevalo Basic', price: 0, billingInterval: 12 };
  await answer(page, '/user/getmembership', { responseCode: 100, membership });
  await answer(page, '/transaction/getclienttoken', {}, 500);
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByText('FREE!')).toBeVisible();
  await page.getByRole('button', { name: 'Sign Me Up' }).click();
  await fillIn(page);
  await enroll(page);
  await expect(page).toHaveURL('/login');
});

test('a visitor without card fields reads why, and no account is created', async ({ page }) => {
  // The request goes through, but brings no token, so the card fields can't be built.
  const outage = await answer(page, '/transaction/getclienttoken', { responseCode: 200 });
  await openPaid(page);
  const error = page.getByText('Error adding payment information. Please try again.');
  await expect(error).toBeVisible();
  // Watches the prospect request, so that an attempt without card fields is seen to stop before
  // any registration.
  const people = collect(page, '/user/newprospect');
  await fillIn(page);
  await page.getByLabel('Cardholder Name').fill('Anne OBrien');
  await enroll(page);
  await expect(error).toBeInViewport();
  expect(people).toEqual([]);

  await outage.dispose();
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByLabel('Card Number')).toBeVisible();
  await expect(error).toBeHidden();
});

test('a visitor who leaves during the enrolment is taken to no other page', async ({ page }) => {
  await openPrepaid(page);
  await fillIn(page);
  // Has no `times`, so a repeated request would be held as well and not slip through.
  const vehicle = new Promise<Route>((held) => page.route('**/sandbox/api/user/addvehicle', held));
  const later = collect(page, '/user/enrollmember');
  await enroll(page);
  const heldUp = await vehicle;
  await page.keyboard.press('Enter');
  await page.getByRole('banner').getByRole('link', { name: 'Login' }).click();
  await expect(page).toHaveURL('/login');
  const reply = page.waitForResponse('**/user/addvehicle');
  await heldUp.continue();
  await (await reply).finished();
  // Gives a wrongly continued enrolment the time to send its next request; the list could
  // otherwise be empty only because it was read too early.
  await page.waitForLoadState('networkidle');
  expect(later).toEqual([]);
  await expect(page).toHaveURL('/login');
});

// The same steps with two plans: choosing the one already under way ends in the ordinary welcome,
// choosing another must say which plan was taken and which wasn't.
for (const [plan, message] of [
  ['Essential, 1 year', "You're enrolled in the Vidadi Maintenance Program."],
  [
    'Complete, 2 years',
    "You're already enrolled in “Essential, 1 year”, so we haven't enrolled you in “Complete, 2 years”.",
  ],
])
  test(`a visitor who goes back during the last request is enrolled once: ${plan}`, async ({ page }) => {
    await openPrepaid(page);
    await fillIn(page);
    const requests = collect(page, '/user/enrollmember');
    const enrolment = new Promise<Route>((held) => page.route('**/sandbox/api/user/enrollmember', held));
    await enroll(page);
    const heldUp = await enrolment;
    await page.goBack();
    await page.goBack();
    await choosePlan(page, plan);
    // Name, address and password aren't filled in again, since the account exists by now; only car
    // and place are.
    await describeCarAndPlace(page);
    await enroll(page);
    // Let go only after the second press, so that this press meets an enrolment still under way
    // and has to use its result.
    await heldUp.continue();
    await expect(page.getByText(message)).toBeVisible();
    await expect(page).toHaveURL('/login');
    expect(requests).toHaveLength(1);
  });

for (const path of ['/transaction/addpaymentmethod', '/user/addvehicle', '/user/enrollmember'])
  test(`a visitor presses again after a lost reply, and ${path} is not repeated`, async ({ page }) => {
    // Playwright's clock takes over the page's timers, so it is installed before the page is
    // opened.
    await page.clock.install();
    await openPaid(page);
    await fillIn(page);
    await fillInCard(page, '4111 1111 1111 1111');
    const requests = collect(page, path);
    // Besides the reply to the step itself, `/user/getuser` is affected until `mend` is called.
    // The form therefore can't tell at first whether the step was done, and asks for patience.
    const mend = await loseReply(page, path, '/user/getuser');
    await pressInVain(page, () => enroll(page), path);
    await expect(page.getByText('Please try again in a moment.')).toBeVisible();
    await mend();
    // The second press must discover that the step was carried out, and go on from there.
    await enroll(page);
    await expect(page).toHaveURL('/login');
    expect(requests).toHaveLength(1);
  });

test('a customer who enrols pays with the entered card, not with the former default', async ({ page }) => {
  const { email: mail } = accounts.consumer;
  await openPaid(page);
  // An existing customer may enrol through this form if the password is right.
  await fillIn(page, { mail, secret: demoPassword });
  await fillInCard(page, '4111 1111 1111 1111');
  await enroll(page);
  await submitLogin(page, mail);
  await expect(page).toHaveURL('/benefits');
  await page.goto('/account');
  // The account has a default card from before. The link to the membership must be on the card
  // entered just now.
  await expect(page.getByRole('listitem').filter({ hasText: 'Visa ending in 1111' })).toContainText(
    'Tied to active job or membership',
  );
});

test('a visitor replaces a card that could not be charged for the membership', async ({ page }) => {
  await openPaid(page);
  await fillIn(page);
  // This card passes when it is saved and fails at the charge, so the form has to give up a card
  // it had already accepted.
  await fillInCard(page, '4000 0000 0000 0341');
  await enroll(page);
  await expect(page.getByText("We weren't able to charge your credit card.")).toBeInViewport();
  await expect(page.getByLabel('Card Number')).toHaveValue('');
  await fillInCard(page, '4111 1111 1111 1111');
  await enroll(page);
  await expect(page).toHaveURL('/login');
});

test('a visitor sees a new price before being enrolled at it', async ({ page }) => {
  await openPaid(page);
  await fillIn(page);
  await fillInCard(page, '4111 1111 1111 1111');
  // The quote outweighs the list price: the visitor is told $99.50, from `total`, and not $149.
  // The stub comes after the form was opened, which is why $89.50 is the price already seen.
  const membership = { code: 1002, name: 'Vidadi Prevalo', price: 149, billingInterval: 12 };
  await answer(page, '/user/getmembership', { responseCode: 100, membership, quote: { total: 99.5 } });
  const requests = collect(page, '/user/enrollmember');
  await enroll(page);
  await expect(page.getByText('Your price is now $99.50/year, not $89.50/year.')).toBeInViewport();
  // The first press only announces the new price. Pressing again is the visitor's consent, and
  // sends the enrolment.
  expect(requests).toEqual([]);
  await enroll(page);
  await expect(page).toHaveURL('/login');
});

test('a late reply about a former account removes no fields of the next one', async ({ page }) => {
  await openPaid(page);
  await fillIn(page);
  await fillInCard(page, '4111 1111 1111 1111');
  // `times: 1` holds the first account's card only; the second one's request passes.
  const card = new Promise<Route>((held) =>
    page.route('**/sandbox/api/transaction/addpaymentmethod', held, { times: 1 }),
  );
  await enroll(page);
  const heldUp = await card;
  await page.goBack();
  await page.getByRole('button', { name: 'Sign Me Up' }).click();
  await page.getByRole('button', { name: 'Use another email' }).click();
  await fillIn(page, { mail: 'bo@example.org' });
  await fillInCard(page, '5555 5555 5555 4444');
  const reply = page.waitForResponse('**/transaction/addpaymentmethod');
  await heldUp.continue();
  // The outdated reply has arrived before the second enrolment starts, when the new card's fields
  // must still be filled in.
  await (await reply).finished();
  const secondCard = sent(page, '/transaction/addpaymentmethod');
  await enroll(page);
  // The nonce contains the last four digits, which proves that the second card was sent and not
  // the first.
  expect(await secondCard).toMatchObject({
    nonce: expect.stringContaining('4444') as unknown,
    preferred: true,
  });
  await expect(page).toHaveURL('/login');
  await expect(page.getByLabel('Email')).toHaveValue('bo@example.org');
});

test('a visitor whose plan can’t be loaded again reads it, and tries again', async ({ page }) => {
  await openPaid(page);
  await expect(page).toHaveURL('/prevalo/partner/signup');
  await page.goBack();
  const outage = await answer(page, '/user/getmembership', {}, 500);
  const failure = page.waitForResponse('**/user/getmembership');
  // Returning to the programme's first page loads the membership again, this time in vain. Going
  // forward then reaches the form without a plan.
  await page.goBack();
  await failure;
  await page.goForward();
  await expect(page.getByText('Uh oh, failed to fetch prevalo details.')).toBeVisible();
  await page.goForward();
  const error = page.getByText("We couldn't load your membership");
  // Without a plan there is nothing to enrol in, so the press leads to the error with its "Try
  // again".
  await enroll(page);
  await expect(error).toBeInViewport();
  await outage.dispose();
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByRole('heading', { name: 'Vidadi Prevalo', exact: true })).toBeVisible();
  await expect(error).toBeHidden();
});

test('a visitor who changes the e-mail address starts again, with a new card', async ({ page }) => {
  // The enrolment fails after the account was created, which is when the form offers another
  // e-mail address.
  await answer(page, '/user/addvehicle', {}, 500);
  await openPaid(page);
  await fillIn(page);
  await fillInCard(page, '4111 1111 1111 1111');
  await enroll(page);
  await page.getByRole('button', { name: 'Use another email' }).click();
  await expect(page.getByLabel('Full Name')).toBeVisible();
  // Filling in waits for editable fields, so this line is the check: the form must offer a new
  // card and not keep the former account's.
  await fillInCard(page, '4111 1111 1111 1111');
});

test('a visitor checks the service area by zip code, and then by address', async ({ page }) => {
  await page.goto('/maintenance/partner/zunnik');
  const zip = page.getByLabel('Zip Code');
  // The button is renamed once the form asks for the whole address; the pattern covers both names.
  const check = () => page.getByRole('button', { name: /^Check (Zip|Address)$/ }).click();
  // This reply is held for the rest of the test, so the checks that follow must work while the
  // first is still open.
  const late = new Promise<Route>((held) => page.route('**/user/validatelocation', held, { times: 1 }));
  await zip.fill('98104');
  await check();
  await late;
  await zip.fill('9835');
  await check();
  await expect(page.getByText('Please enter a valid zip')).toBeVisible();
  await zip.fill('98357');
  await check();
  await expect(page.getByText("we haven't quite made it to your zip code yet.")).toBeVisible();
  // The leading blank must be ignored, as 98199 itself is a complete zip.
  await zip.fill(' 98199');
  await check();
  await expect(page.getByText("Zip code wasn't enough")).toBeVisible();
  // Pressed with the address still empty, to see that it is now required.
  await check();
  await expect(page.getByText('Please select a state')).toBeVisible();
  await page.getByLabel('Street Address').fill('12 Pine Street');
  await page.getByLabel('City').fill('Seattle');
  await choose(page, 'State', 'WA');
  await check();
  await expect(page.getByText('Yay! We service your address!')).toBeVisible();
});
