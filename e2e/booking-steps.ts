/*
 * Holds the actions that the booking tests share: pressing "Next", finding a step by its heading,
 * and filling in the vehicle and the place. Each function expects the page to be at its step
 * already.
 */
import type { Page } from '@playwright/test';

// The steps that all bookings have in common, on every page.

export const next = (page: Page) => page.getByRole('button', { name: 'Next' }).click();
/**
 * Returns a locator without waiting, so callers choose between waitFor() and an assertion.
 */
export const step = (page: Page, name: string) => page.getByRole('heading', { name, exact: true, level: 1 });

/**
 * Passes three screens with one "Next" each: license and state, specifications, mileage. It
 * doesn't wait for the step that follows.
 */
export async function findVehicle(page: Page, license = 'KRT5120'): Promise<void> {
  await step(page, 'Vehicle').waitFor();
  await page.getByLabel('Enter your license').fill(license);
  await page.getByLabel('Select your state').click();
  await page.getByRole('option', { name: 'WA', exact: true }).click();
  await next(page);
  await page.getByRole('heading', { name: 'Confirm your vehicle specifications' }).waitFor();
  await next(page);
  await page.getByLabel('Enter vehicle mileage').fill('61000');
  await next(page);
}

/** Fills in everything about the place, but doesn't press "Next". */
export async function enterPlace(page: Page): Promise<void> {
  // Typed key by key, because the suggestions react to typing and one of them has to be chosen.
  await page.getByRole('combobox', { name: 'Address' }).pressSequentially('5210 ball');
  await page.getByRole('option', { name: '5210 Ballard Avenue' }).click();
  await page.getByLabel('Phone').fill('2065550123');
  await page.getByRole('radio', { name: 'Home' }).check();
  await page.getByRole('radio', { name: 'Driveway' }).check();
  await page.getByLabel('Location Notes').fill('Behind the red gate');
  await page.getByLabel('Key Notes').fill('Under the mat');
}

export async function describePlace(page: Page): Promise<void> {
  await enterPlace(page);
  await next(page);
}
