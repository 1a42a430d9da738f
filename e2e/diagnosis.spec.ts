/*
 * Walks through the diagnosis dialog of a booking as a visitor: the answers lead to a decision,
 * and the decision ticks a service in the list behind the dialog. The tests start with
 * `openDiagnosis` and go on with `dialog` and `choice`, which look inside the dialog, while `box`
 * looks into the service list. Between them they cover changed answers, the fate of the notes,
 * questions that fail to load, a reload before the decision arrives, and a small screen.
 */
import type { Page } from '@playwright/test';
import { answer, expect, expectAccessible, test } from './test.ts';

async function openDiagnosis(page: Page): Promise<void> {
  await page.goto('/book/newuser?license=KRT5120&state=WA');
  await page.getByLabel('Enter your zip code').fill('98101');
  await page.getByRole('button', { name: 'Next' }).click();
  await page.getByRole('button', { name: 'Diagnose my problem' }).click();
}

const dialog = (page: Page) => page.getByRole('dialog', { name: 'Diagnostic Input Form' });
/**
 * A string matches any part of a button's name and ignores case, so callers pass a pattern where
 * the end of the name matters.
 */
const choice = (page: Page, name: string | RegExp) => dialog(page).getByRole('button', { name });
const box = (page: Page, name: string) => page.locator('app-service-list').getByRole('checkbox', { name });

test('a visitor changes answers of a diagnosis, and books what the last ones lead to', async ({ page }) => {
  await openDiagnosis(page);
  await dialog(page).getByLabel('Search for your issue').fill('battery');
  await expectAccessible(page);
  await choice(page, "My car won't start").click();
  await choice(page, 'It clicks').click();
  await choice(page, 'Yes, but the battery went flat again').click();
  await expect(dialog(page).getByText('Alternator Replacement')).toBeVisible();

  // Three answers were given, so three steps back reach the first question, where the earlier
  // answer must still be marked.
  for (let steps = 0; steps < 3; steps++) await choice(page, 'Back').click();
  await expect(choice(page, "My car won't start")).toHaveAttribute('aria-pressed', 'true');
  // Giving the same answer again must not discard the later ones, so "It clicks" is still marked
  // on the next question.
  await choice(page, "My car won't start").click();
  await expect(choice(page, 'It clicks')).toHaveAttribute('aria-pressed', 'true');
  await choice(page, 'Nothing at all').click();
  // The plain string "No" would also match names such as "Nothing at all"; the pattern wants it at
  // the end.
  await choice(page, /No$/).click();
  await expect(dialog(page).getByText('It clicks')).toBeHidden();
  await dialog(page).getByLabel('Notes').fill('Since Monday');
  await choice(page, 'Add To cart').click();
  await expect(box(page, 'Battery Replacement')).toBeChecked();

  await page.getByRole('button', { name: 'Battery Replacement' }).first().click();
  // The notes hold the final path alone: the answers that were replaced leave no trace, and the
  // visitor's own text comes last.
  await expect(page.getByRole('dialog').getByLabel('Notes')).toHaveValue(
    "Diagnostic Inspection\nDiag: {Won't start}\nWhen starting {Nothing}\nJump start {No help}\nUser Notes: {Since Monday}",
  );
  await page.getByRole('dialog').getByRole('button', { name: 'Back' }).click();
  await page.getByRole('button', { name: 'Diagnose my problem' }).click();
  await expect(dialog(page).getByLabel('Notes')).toHaveValue('Since Monday');
  // The notes belonged to the former problem.
  await choice(page, 'Start over').click();
  // The same answers lead to the same decision again, so it is the fresh start that must have
  // emptied the notes.
  await choice(page, "My car won't start").click();
  await choice(page, 'Nothing at all').click();
  await choice(page, /No$/).click();
  await expect(dialog(page).getByLabel('Notes')).toHaveValue('');
});

test('a visitor loads the questions again, and books a technician without a decision', async ({ page }) => {
  const failure = await answer(page, '/job/getdiaggraph', {}, 500);
  await openDiagnosis(page);
  await expect(dialog(page).getByText('We had a problem retrieving our questions.')).toBeVisible();
  // The questions fail until this call, so the error is on the screen before the retry can
  // succeed.
  await failure.dispose();
  await choice(page, 'Try again').click();
  await choice(page, 'Something is wrong with my brakes').click();
  await choice(page, 'The pedal feels soft').click();
  await expect(dialog(page).getByText('Please do not drive the car')).toBeVisible();
  await expectAccessible(page);
  await choice(page, 'Add To cart').click();
  await expect(box(page, 'Diagnostic Inspection')).toBeChecked();
});

test('a visitor keeps the notes after "Start over", and a reload loads the decision', async ({ page }) => {
  await openDiagnosis(page);
  await choice(page, 'Something is wrong with my brakes').click();
  await choice(page, 'The pedal feels soft').click();
  await dialog(page).getByLabel('Notes').fill('Since Monday');
  // Nothing has been added to the cart at this point, unlike in the first test, and the notes must
  // therefore outlive the fresh start.
  await choice(page, 'Start over').click();
  await choice(page, "My car won't start").click();
  await choice(page, 'Nothing at all').click();
  // The handler never answers, which leaves the decision open when the page reloads. `times: 1`
  // lets the request after the reload through.
  await page.route('**/job/getdiagdecision', () => undefined, { times: 1 });
  const asked = page.waitForRequest('**/job/getdiagdecision');
  await choice(page, /No$/).click();
  // Reloading before the request has left could lose the last answer, and the test would then
  // check something else.
  await asked;
  await page.reload();
  await page.getByRole('button', { name: 'Diagnose my problem' }).click();
  await expect(dialog(page).getByText('Battery Replacement')).toBeVisible();
  await expect(dialog(page).getByLabel('Notes')).toHaveValue('Since Monday');
});

test('a visitor sees the top of each question, even after a long list', async ({ page }) => {
  await page.setViewportSize({ width: 360, height: 400 });
  await openDiagnosis(page);
  await choice(page, "My car won't start").click();
  // The click may have scrolled the long list down to its answer. The next question must not
  // inherit that position.
  await expect(dialog(page).getByText('What happens when you turn the key')).toBeInViewport();
});
