import { AxeBuilder } from '@axe-core/playwright';
import { expect, type Page, type Request, type Route, test as base } from '@playwright/test';
import { accounts, demoPassword } from '../sandbox/accounts.ts';
import type { Message } from '../sandbox/outbox.ts';

/** Gives every test its own copy of the sandbox's records. */
export const test = base.extend({
  context: async ({ context, baseURL }, use) => {
    await context.addCookies([{ name: 'sandbox', value: crypto.randomUUID(), url: baseURL }]);
    await use(context);
  },
  // A request that is still under way when a test ends must not make the test fail.
  page: async ({ page }, use) => {
    await use(page);
    await page.unrouteAll({ behavior: 'ignoreErrors' });
  },
});

export { expect };

/** Signs a demo account in as a person does, and waits for the page that it lands on. */
export async function signIn(
  page: Page,
  account: keyof typeof accounts,
  password: string = demoPassword,
): Promise<void> {
  await page.goto('/login');
  await submitLogin(page, accounts[account].email, password);
  await page.waitForURL((url) => url.pathname !== '/login');
}

export async function submitLogin(page: Page, email: string, password: string = demoPassword): Promise<void> {
  const login = page.getByRole('button', { name: 'Login' });
  // The former page may have fields with the same names.
  await login.waitFor();
  await page.getByLabel('Email').fill(email);
  await page.getByLabel('Password', { exact: true }).fill(password);
  await login.click();
}

/** People need half a second to notice a new dialog. Until then, it ignores the keyboard. */
export const noticeDialog = (page: Page) => page.waitForTimeout(600);

/** Types a card into the gateway's fields. */
export async function fillInCard(page: Page, number: string): Promise<void> {
  await page.getByLabel('Card Number').fill(number);
  await page.getByLabel('Exp. MM').fill('12');
  await page.getByLabel('Exp. YYYY').fill(String(new Date().getFullYear() + 1));
  await page.getByLabel('CVV').fill('123');
  await page.getByLabel('Zip', { exact: true }).fill('98104');
}

/** Matches a path of the backend. Migrated organisations have a backend of their own. */
const backend = (path: string) => `**/sandbox/{api,migrated}${path}`;

/** Answers one backend path in place of the sandbox, until the result is disposed of. */
export function answer(page: Page, path: string, reply: object, status = 200) {
  return page.route(backend(path), (route) => route.fulfill({ status, json: reply }));
}

/** The identity service carries out the request, but its reply gets lost the first time. */
export async function loseIdentityReply(page: Page, operation: string): Promise<void> {
  let isLost = false;
  await page.route('**/sandbox/identity', async (route) => {
    if (isLost || !route.request().headers()['x-amz-target']?.endsWith(`.${operation}`))
      return route.fallback();
    isLost = true;
    await carryOutAndLose(route);
  });
}

/** Holds back the replies from a backend path until the returned function is called. */
export async function holdReplies(page: Page, path: string): Promise<() => void> {
  const { promise: released, resolve } = Promise.withResolvers<null>();
  await page.route(backend(path), async (route) => {
    await released;
    await route.continue();
  });
  return () => resolve(null);
}

/** The backend carries out the request, but the client gets no reply, and may have given up by then. */
export async function carryOutAndLose(route: Route): Promise<void> {
  await route.fetch();
  await route.abort().catch(() => undefined);
}

/**
 * The backend carries out the next request to `path`, but its reply gets lost. The client can't look up what became of
 * it either, until the test calls the returned function. That function waits for the backend, which may be slower than
 * the page's clock.
 */
export async function loseReply(page: Page, path: string, lookUp: string): Promise<() => Promise<void>> {
  const failLookUp = (route: Route) => route.fulfill({ status: 500, json: {} });
  const carriedOut = Promise.withResolvers<null>();
  await page.route(
    backend(path),
    async (route) => {
      await page.route(backend(lookUp), failLookUp);
      await carryOutAndLose(route);
      carriedOut.resolve(null);
    },
    { times: 1 },
  );
  return async () => {
    await carriedOut.promise;
    await page.unroute(backend(lookUp), failLookUp);
  };
}

/**
 * Presses a button whose request gets no answer: after 30 seconds people read that it is not known yet what became of
 * it. The test must have installed the page's clock before.
 */
export async function pressInVain(page: Page, press: () => Promise<void>, path: string): Promise<void> {
  const request = page.waitForRequest(backend(path));
  await press();
  await request;
  await page.clock.runFor(31_000);
}

/**
 * Returns a function that sends requests to the backend as somebody else would who uses the same account at the same
 * time. It returns the replies.
 */
export async function colleagueOf(page: Page) {
  const other = await page.context().newPage();
  const request = other.waitForRequest((one) => !!one.headers()['cognito_sso']);
  await other.goto('/account');
  const { authorization, cognito_sso } = (await request).headers();
  await other.close();
  return async (path: string, data: object): Promise<object> => {
    const headers = { authorization, cognito_sso };
    return (await page.request.post(`/sandbox/api${path}`, { headers, data })).json() as Promise<object>;
  };
}

/** Returns the body of the next request to a backend path. */
export async function sent(page: Page, path: string): Promise<unknown> {
  return (await page.waitForRequest(backend(path))).postDataJSON();
}

/** Waits for the next question for the free times of a job. The banner also asks for free times, but for no services. */
export function askedTimes(page: Page): Promise<Request> {
  return page.waitForRequest(
    (request) =>
      request.url().endsWith('/job/getavailability') && 'services' in (request.postDataJSON() as object),
  );
}

/** Returns what would have been mailed to the test's visitors, the oldest message first. */
export async function mails(page: Page): Promise<readonly Message[]> {
  return (await (await page.request.get('/sandbox/outbox')).json()) as readonly Message[];
}

/** Fills in everything about a new location except for the street. */
export async function describeLocation(page: Page, zip = '98101'): Promise<void> {
  await page.getByLabel('City').fill('Seattle');
  await page.getByRole('combobox', { name: 'State' }).click();
  await page.getByRole('option', { name: 'WA' }).click();
  await page.getByLabel('Zip').fill(zip);
  await page.getByRole('radio', { name: 'Home' }).check();
  await page.getByRole('radio', { name: 'Driveway' }).check();
  await page.getByRole('textbox', { name: 'Location Notes' }).fill('Behind the red gate');
  await page.getByRole('textbox', { name: 'Key Notes' }).fill('Under the mat');
}

/** Returns a list that collects the bodies of all requests to a backend path from now on. */
export function collect(page: Page, path: string): Record<string, unknown>[] {
  const bodies: Record<string, unknown>[] = [];
  page.on('request', (request) => {
    if (request.url().endsWith(path)) bodies.push(request.postDataJSON() as Record<string, unknown>);
  });
  return bodies;
}

export async function expectAccessible(page: Page): Promise<void> {
  // Every page has a heading once it has opened.
  await page.locator('h1').first().waitFor({ state: 'attached' });
  const { violations } = await new AxeBuilder({ page }).analyze();
  expect(violations.map(({ id, nodes }) => `${id}: ${nodes.map(({ html }) => html).join(' ')}`)).toEqual([]);
}
