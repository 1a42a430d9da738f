/*
 * Covers the ways into the client: the home page, links of e-mails, log-in-as, maintenance,
 * unknown addresses and the zip check. Many of the tests open an address and check where the
 * client ends up. `answer` puts a reply in place of the backend's, and `sent` waits for a request
 * that proves an effect; such a wait is set up before the step that triggers the request, which
 * could otherwise be missed. Where the order of replies matters, the test holds them back and
 * releases them itself.
 */
import { accounts } from '../sandbox/accounts.ts';
import { linkSessionToken } from '../sandbox/tokens.ts';
import { answer, expect, expectAccessible, sent, signIn, test } from './test.ts';

test('a visitor opens a quote and the login from the home page', async ({ page }) => {
  await page.goto('/');
  await expectAccessible(page);
  await page.getByRole('link', { name: 'Get a free quote' }).click();
  // The pattern allows a fragment after the path but no query, so the quote has to open without
  // any data in its address.
  await expect(page).toHaveURL(/\/book\/newuser(#|$)/);
  await page.goBack();
  // Searching the main area alone keeps a link of the same name elsewhere on the page out of the
  // way.
  await page.getByRole('main').getByRole('link', { name: 'Login' }).click();
  await expect(page).toHaveURL('/login');
});

test('a customer books a new appointment from the page about the cancellation fee', async ({ page }) => {
  await page.goto('/cancelfee');
  await expectAccessible(page);
  await page.getByRole('link', { name: 'Book Appointment' }).click();
  await expect(page).toHaveURL(/\/book\/newuser/);
});

test.describe('the link of an e-mail', () => {
  // The `v` in the query decides between the pages: 9 opens the discounts, 8 the feedback, and the
  // same link without it the appointments.
  for (const { token, end } of [
    { token: 'casey-appointments', end: '/appointments' },
    { token: 'casey-score?v=9', end: '/discounts' },
    { token: 'casey-score?v=8', end: '/feedback' },
    { token: 'casey-score', end: '/appointments' },
    { token: 'unknown', end: '/login' },
  ])
    test(`${token} leads to ${end}`, async ({ page }) => {
      await page.goto(`/dynamic/${token}`);
      await expect(page).toHaveURL(end);
    });

  test('applies its promo code, and opens the page that the backend names', async ({ page }) => {
    const token = linkSessionToken(accounts.consumer);
    // The reply is fixed, so the token in the address below can be anything. The page to open
    // comes from `target`.
    await answer(page, '/user/login', { responseCode: 100, token, target: '/account?promo=SPRING' });
    const applied = sent(page, '/transaction/applypromocode');
    await page.goto('/dynamic/any');
    await expect(page).toHaveURL('/account?promo=SPRING');
    // Both values follow from the reply: the user is the one of its token, and the code stands in
    // the query of its target.
    expect(await applied).toEqual({ userId: accounts.consumer.userId, promoCode: 'SPRING' });
  });

  test('opens the appointments if the backend names no page', async ({ page }) => {
    await answer(page, '/user/login', { responseCode: 100, token: linkSessionToken(accounts.consumer) });
    await page.goto('/dynamic/any');
    await expect(page).toHaveURL('/appointments');
  });
});

test.describe('log-in-as', () => {
  const token = linkSessionToken(accounts.consumer);

  // The spelling changes on the way: `servicereport` in the link becomes `serviceReport` in the
  // address that opens.
  for (const { query, end } of [
    { query: '', end: '/account' },
    { query: '&jobId=12&servicereport=true', end: '/appointments?jobId=12&serviceReport=true' },
  ])
    test(`opens ${end}`, async ({ page }) => {
      // Somebody else is signed in first, so the link has to replace a session and not merely
      // start one.
      await signIn(page, 'newConsumer');
      await page.goto(`/loginas?t=${token}${query}`);
      await expect(page).toHaveURL(end);
      // A service report opens over the page, which is hidden from a screen reader then.
      const header = page.getByRole('banner', { includeHidden: true });
      await expect(header.getByRole('button', { name: 'Account', includeHidden: true })).toBeVisible();
    });

  test('signs nobody in without a token or a user record', async ({ page }) => {
    const failure = page.getByText('Error logging in! Please try again later!');
    await signIn(page, 'newConsumer');
    await page.goto('/loginas');
    await expect(failure).toBeVisible();

    // Now the token is there but the user record is refused, which must lead to the same message
    // as a missing token.
    await answer(page, '/user/getuser', { responseCode: 202 });
    await page.goto(`/loginas?t=${token}`);
    await expect(failure).toBeVisible();
    await expectAccessible(page);
    // The account page needs a session. Ending at the login shows that the failed attempt has also
    // ended the session of the customer who was signed in before.
    await page.goto('/account');
    await expect(page).toHaveURL('/login');
  });
});

test('a customer reads how long the maintenance lasts, and returns after it', async ({ page }) => {
  const inMinutes = (minutes: number) => {
    const end = new Date(Date.now() + minutes * 60_000);
    // The Swedish locale writes year, month and day, then a 24-hour time. The text names no time
    // zone, so the zone has to be fixed here.
    return end.toLocaleString('sv', { timeZone: 'America/Los_Angeles' });
  };
  await signIn(page, 'consumer');
  await page.goto('/zipcheck');
  // The page is open before the reply changes, so it is the check of the zip that runs into the
  // maintenance.
  await answer(page, '/user/validatelocation', { responseCode: 2000, maintenanceEnd: inMinutes(40) });
  await page.getByLabel('Zip Code').fill('98101');
  await page.getByRole('button', { name: 'Check zip' }).click();

  await expect(page).toHaveURL('/site-maintenance');
  // The 40 minutes appear as 45: the page rounds the remaining time up instead of giving it
  // exactly.
  await expect(page.getByText('We should be back in roughly 45 minutes')).toBeVisible();
  await expectAccessible(page);

  // This reply takes the place of the former one for the same path, and the reload has to show the
  // new end.
  await answer(page, '/user/validatelocation', { responseCode: 2000, maintenanceEnd: inMinutes(120) });
  await page.getByRole('button', { name: 'Reload' }).click();
  await expect(page.getByText('We should be back in a few hours')).toBeVisible();

  await answer(page, '/user/validatelocation', { responseCode: 100 });
  await page.getByRole('button', { name: 'Reload' }).click();
  // The customer ends at the appointments, not at the zip check where the maintenance was met.
  await expect(page).toHaveURL('/appointments');
});

test('a visitor opens the client during maintenance, and reloads it afterwards', async ({ page }) => {
  // The pattern covers all paths of the backend, so the client can't even load its constants when
  // it starts.
  const maintenance = await answer(page, '/**', { responseCode: 2000 });
  const refused = page.waitForResponse('**/user/getapplicationconstants');
  await page.goto('/zipcheck');
  // A hidden dialog is also what a page shows that has barely begun to load, so the checks wait
  // until the refusal has arrived.
  await refused;
  await expect(page.getByRole('heading', { name: "We're getting some upgrades!" })).toBeVisible();
  await expect(page.getByRole('dialog')).toBeHidden();

  await maintenance.dispose();
  // A new request for the constants proves that the button starts the client again and doesn't
  // just hide the notice.
  const constants = sent(page, '/user/getapplicationconstants');
  await page.getByRole('button', { name: 'Reload' }).click();
  await constants;
});

test('a visitor opens an unknown address, and the web host is asked for it once', async ({ page }) => {
  // This host serves the client at every address, as some web hosts do.
  await page.route('**/main-*.js', async (route) => {
    const response = await route.fetch();
    const client = await response.text();
    // In the minified client, `!0` means true and `!1` false, so this turns the local build into a
    // deployed one. If the text were not found, `replace` would change nothing; the next line
    // makes the test fail then.
    const asDeployed = client.replace('local:!0', 'local:!1');
    expect(asDeployed).not.toBe(client);
    await route.fulfill({ response, body: asDeployed });
  });
  const loads: string[] = [];
  page.on('request', (request) => {
    // Changes of address within the client send no navigation request, so the list holds real page
    // loads.
    if (request.isNavigationRequest()) loads.push(new URL(request.url()).pathname);
  });

  await page.goto('/no/such/page');
  await expect(page).toHaveURL('/notfound');
  // The address can be right while another load is about to begin. A quiet network gives such a
  // load the time to show up in the list.
  await page.waitForLoadState('networkidle');
  await expect(page.getByRole('heading', { name: '404' })).toBeVisible();
  // The client sends the browser from the unknown address to its own page for this case. A further
  // entry would mean that it keeps asking the host.
  expect(loads).toEqual(['/no/such/page', '/notfound']);
  await expectAccessible(page);
});

test.describe('the zip check', () => {
  for (const { zip, result } of [
    { zip: '98101', result: 'Vidadi does service this zip.' },
    { zip: '98199', result: 'Vidadi partially services this zip.' },
    { zip: '98357', result: 'Vidadi does not service this zip.' },
  ])
    test(`says "${result}"`, async ({ page }) => {
      await page.goto('/zipcheck');
      await page.getByLabel('Zip Code').fill(zip);
      await page.getByRole('button', { name: 'Check zip' }).click();
      await expect(page.getByText(result)).toBeVisible();
      await expectAccessible(page);

      // Four digits are too few. The change alone must remove the old result, before the button is
      // pressed, and the check then asks for a valid code.
      await page.getByLabel('Zip Code').fill('9810');
      await expect(page.getByText(result)).toBeHidden();
      await page.getByRole('button', { name: 'Check zip' }).click();
      await expect(page.getByText('Please enter a valid zip code')).toBeVisible();
    });

  test('shows only the answer to the latest question', async ({ page }) => {
    // Maps each zip to the function that lets its request continue.
    const answers = new Map<string, () => void>();
    await page.route('**/user/validatelocation', async (route) => {
      const { zip } = route.request().postDataJSON() as { zip: string };
      // The request stays open until the test calls the stored function, which makes it possible
      // to answer the second question before the first.
      await new Promise<void>((resolve) => answers.set(zip, resolve));
      await route.continue();
    });
    await page.goto('/zipcheck');
    for (const zip of ['98357', '98101']) {
      await page.getByLabel('Zip Code').fill(zip);
      await page.getByLabel('Zip Code').press('Enter');
      // The next zip is entered once this request is being held, so both are open at the same time
      // and in a known order.
      await expect.poll(() => answers.has(zip)).toBe(true);
    }

    answers.get('98101')?.();
    await expect(page.getByText('Vidadi does service this zip.')).toBeVisible();
    // The page has handled the late answer once it has recorded it in the log.
    const noted = page.waitForRequest((request) => /ooa user entered.*98357/.test(request.postData() ?? ''));
    answers.get('98357')?.();
    // Without this wait, the last check could pass before the late answer for 98357 had any chance
    // to replace the result.
    await noted;
    await expect(page.getByText('Vidadi does service this zip.')).toBeVisible();
  });

  test('keeps an error until the next check', async ({ page }) => {
    const refusal = await answer(page, '/user/validatelocation', { responseCode: 308 });
    await page.goto('/zipcheck');
    await page.getByLabel('Zip Code').fill('98101');
    await page.getByRole('button', { name: 'Check zip' }).click();
    const error = page.getByText('We were unable to validate your zip code. Please try again.');
    await expect(error).toBeVisible();
    // A result disappears as soon as the field changes, but this error has to stay until the next
    // check replaces it.
    await page.getByLabel('Zip Code').fill('98102');
    await expect(error).toBeVisible();

    await refusal.dispose();
    await page.getByRole('button', { name: 'Check zip' }).click();
    await expect(page.getByText('Vidadi does service this zip.')).toBeVisible();
    await expect(error).toBeHidden();
  });
});
