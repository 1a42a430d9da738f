/*
 * Adds places through the form at /newlocation and checks what the customer sees and what is sent
 * to the backend. The tests fill the form, partly by describeLocation, and use collect to gather
 * the bodies of requests, so that they can count them and look for fields that should or shouldn't
 * be there. Faked replies from answer stay in force until they are disposed, which is how a test
 * lets a first attempt fail and the next one reach the backend. Collecting and faking both have to
 * start before the action they concern.
 */
import {
  answer,
  carryOutAndLose,
  collect,
  describeLocation,
  expect,
  expectAccessible,
  signIn,
  test,
} from './test.ts';

test('a customer corrects an address after each refusal, and it is saved once', async ({ page }) => {
  // The arrays are filled while the test goes on, so they are made first and read at the end.
  const added = collect(page, '/user/addlocation');
  const events = collect(page, '/user/userevent');
  await signIn(page, 'consumer');
  await page.goto('/newlocation');
  const address = page.getByRole('combobox', { name: 'Address' });
  const next = page.getByRole('button', { name: 'Next' });

  await next.click();
  await expect(page.getByText('Address field is required')).toBeVisible();
  await expectAccessible(page);

  // This zip code is refused as outside the service area. The address '12' is wrong as well, with
  // 2 characters of at least 5, but that is told only after the zip code has been corrected.
  await describeLocation(page, '98357');
  await address.fill('12');
  await next.click();
  await expect(page.getByText("isn't in our service area")).toBeVisible();
  await page.getByLabel('Zip').fill('98101');
  await next.click();
  await expect(page.getByText('at least 5 characters')).toBeVisible();

  await address.fill('1 Nowhere Lane');
  await next.click();
  const confirm = page.getByRole('button', { name: 'Address is correct' });
  await expect(confirm).toBeDisabled();
  // The tick is what enables the confirming button, which was disabled until then.
  await page.getByRole('checkbox').check();
  // Two quick presses must lead to one saved place. The length of added below would be 2 if the
  // second press were sent as well.
  await confirm.dblclick();

  // The client was opened on this page, so there is no page to go back to.
  await expect(page).toHaveURL('/account');
  expect(added).toHaveLength(1);
  // The confirmed address goes out with override set, since the customer insists on an address
  // that the check has refused.
  expect(added[0]).toMatchObject({ address: '1 Nowhere Lane', override: true, type: 'Driveway' });
  // Opening the list is recorded, but not the press on its entry.
  expect(events.filter(({ name }) => name === 'click form - state')).toHaveLength(1);
});

test('a customer replaces a suggested address, and its coordinates are not saved', async ({ page }) => {
  const checked = collect(page, '/user/validatelocation');
  const added = collect(page, '/user/addlocation');
  const events = collect(page, '/user/userevent');
  await signIn(page, 'consumer');

  // The first round saves the suggestion as it was chosen, and the second types another address
  // over it. The results are compared below.
  for (const typed of ['', '77 Cedar Court']) {
    await page.goto('/newlocation');
    await describeLocation(page);
    const address = page.getByRole('combobox', { name: 'Address' });
    // Typed key by key, as a person would, to bring up the suggestions.
    await address.pressSequentially('5210 ball');
    await page.getByRole('option', { name: '5210 Ballard Avenue' }).click();
    // Waits until the suggestion has filled in the other fields. Typing over the address any
    // sooner could be undone by it.
    await expect(page.getByLabel('Zip')).toHaveValue('98107');
    if (typed) await address.fill(typed);
    await page.getByRole('button', { name: 'Next' }).click();
    await expect(page).toHaveURL('/account');
  }

  // The rounds run one after the other and each waits for /account, so the bodies stand in the
  // order of the rounds.
  const [suggested, typed] = added;
  expect(suggested).toMatchObject({ address: '5210 Ballard Avenue', latitude: 47.6663, override: true });
  // The zip code still comes from the suggestion, as only the address itself was replaced.
  expect(typed).toMatchObject({ address: '77 Cedar Court', zip: '98107' });
  // Two separate checks, because a negated arrayContaining with both names would already pass if
  // just one of them were missing.
  expect(Object.keys(typed)).not.toEqual(expect.arrayContaining(['latitude']));
  expect(Object.keys(typed)).not.toEqual(expect.arrayContaining(['override']));
  expect(checked.map(({ address }) => address)).toEqual(['5210 Ballard Avenue', '77 Cedar Court']);
  // Only a press on the field itself is recorded.
  expect(events.filter(({ name }) => name === 'click form - address')).toEqual([]);
});

test("a customer goes on with the phone's own button, and no suggestion covers the next field", async ({
  page,
}) => {
  await signIn(page, 'consumer');
  await page.goto('/newlocation');
  await page.getByRole('combobox', { name: 'Address' }).pressSequentially('5210 ball');
  const suggestion = page.getByRole('option', { name: '5210 Ballard Avenue' });
  // The suggestion has to be seen first. Without this wait, toBeHidden would pass simply because
  // the list hadn't opened yet.
  await suggestion.waitFor();
  // Such a button moves the focus and sends no key.
  await page.getByLabel('City').focus();
  await expect(suggestion).toBeHidden();
});

test('a customer confirms an address that the backend only refuses while saving it', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/newlocation');
  await describeLocation(page);
  await page.getByRole('combobox', { name: 'Address' }).fill('77 Cedar Court');

  // Only the saving request is answered with a refusal. The check of the address before it goes
  // its normal way.
  const refusal = await answer(page, '/user/addlocation', { responseCode: 205 });
  await page.getByRole('button', { name: 'Next' }).click();
  // check waits for the box to appear, so the refusal has been shown before the fake reply is
  // removed. From then on the confirmation reaches the backend.
  await page.getByRole('checkbox').check();
  await refusal.dispose();
  await page.getByRole('button', { name: 'Address is correct' }).click();
  await expect(page).toHaveURL('/account');
});

test('a customer saves a place, and repeats only the phone number that has failed', async ({ page }) => {
  const added = collect(page, '/user/addlocation');
  // The two numbers differ so that the test can tell which one the form uses. It has to be
  // phoneE164: '+12065551001' is sent below as '(206) 555-1001' with the country code US, and
  // 555-9999 is not used.
  const user = { id: 1001, firstName: 'Casey', phone: '(206) 555-9999', phoneE164: '+12065551001' };
  // Set before signIn, so that the account is loaded with these numbers from the start.
  await answer(page, '/user/getuser', { responseCode: 100, user });
  await signIn(page, 'consumer');
  await page.goto('/newlocation');
  await describeLocation(page);
  await page.getByRole('combobox', { name: 'Address' }).fill('77 Cedar Court');

  // The place is saved at this press, but the phone number fails with status 500.
  const failure = await answer(page, '/user/updateuser', {}, 500);
  await page.getByRole('button', { name: 'Next' }).click();
  await expect(page.getByText("The phone number didn't save")).toBeVisible();
  await failure.dispose();

  const saved = page.waitForRequest('**/user/updateuser');
  await page.getByRole('button', { name: 'Next' }).click();
  expect((await saved).postDataJSON()).toMatchObject({ phone: '(206) 555-1001', countryCode: 'US' });
  await expect(page).toHaveURL('/account');
  // Next was pressed twice, yet the place was sent once. The second press repeated the phone
  // number alone.
  expect(added).toHaveLength(1);
});

test('a customer saves a place once although the reply gets lost', async ({ page }) => {
  const added = collect(page, '/user/addlocation');
  await signIn(page, 'consumer');
  const lose = carryOutAndLose;
  // The handler applies to the first request only. A second one would pass through and save the
  // place again, which the button count and the length of added would both reveal.
  await page.route('**/user/addlocation', lose, { times: 1 });
  await page.goto('/newlocation');
  await describeLocation(page);
  await page.getByRole('combobox', { name: 'Address' }).fill('9 Lantern Row');
  await page.getByRole('button', { name: 'Next' }).click();
  await expect(page).toHaveURL('/account');
  await expect(page.getByRole('button', { name: 'Remove 9 Lantern Row' })).toHaveCount(1);
  expect(added).toHaveLength(1);
});
