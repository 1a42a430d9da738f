import { accounts, demoPassword } from '../sandbox/accounts.ts';
import { answer, expect, expectAccessible, signIn, test } from './test.ts';

test('a consumer signs in and lands on the appointments', async ({ page }) => {
  await page.goto('/login');
  await expectAccessible(page);
  await signIn(page, 'consumer');
  await expect(page).toHaveURL('/appointments');
});

test('a fleet employee chooses a role first', async ({ page }) => {
  await page.goto('/login');
  await page.getByLabel('Email').fill(accounts.fleetEmployee.email);
  await page.getByLabel('Password', { exact: true }).fill(demoPassword);
  await page.getByRole('button', { name: 'Login' }).click();

  const dialog = page.getByRole('dialog', { name: 'Select your role' });
  await expect(dialog.getByRole('button', { name: 'Continue' })).toBeDisabled();
  await dialog.getByRole('radio').first().check();
  await dialog.getByRole('button', { name: 'Continue' }).click();

  await expect(page.getByText('Your role has been changed.')).toBeVisible();
  await expect(page).toHaveURL('/fleet/dashboard');
});

test('a new password is asked for in place', async ({ page }) => {
  await page.goto('/login');
  await page.getByLabel('Email').fill(accounts.newPassword.email);
  await page.getByLabel('Password', { exact: true }).fill(demoPassword);
  await page.getByRole('button', { name: 'Login' }).click();

  await page.getByLabel('Enter New Password', { exact: true }).fill('better');
  await page.getByRole('button', { name: 'Reset Password' }).click();
  await expect(page.getByText('An uppercase alphabet.')).toBeVisible();
  await expect(page.getByText('Password must match')).toBeVisible();

  await page.getByLabel('Enter New Password', { exact: true }).fill('Better#123');
  await page.getByLabel('Confirm New Password', { exact: true }).fill('Better#123');
  await page.getByRole('button', { name: 'Reset Password' }).click();
  await expect(page).toHaveURL('/appointments');
});

for (const { refusal, email, password, message } of [
  {
    refusal: 'a wrong password',
    email: accounts.consumer.email,
    password: 'Wrong#123',
    message: 'Incorrect username or password.',
  },
  {
    refusal: 'staff',
    email: accounts.staff.email,
    password: demoPassword,
    message: "Admin credentials can't be used to login to the website.",
  },
])
  test(`${refusal} is refused`, async ({ page }) => {
    await page.goto('/login');
    await page.getByLabel('Email').fill(email);
    await page.getByLabel('Password', { exact: true }).fill(password);
    await page.getByRole('button', { name: 'Login' }).click();
    await expect(page.getByText(message)).toBeVisible();
    await expect(page.getByRole('button', { name: 'Login' })).toBeEnabled();
  });

test('a user who cannot be loaded is not signed in', async ({ page }) => {
  await answer(page, '/user/getuser', {}, 500);
  await page.goto('/login');
  await page.getByLabel('Email').fill(accounts.consumer.email);
  await page.getByLabel('Password', { exact: true }).fill(demoPassword);
  await page.getByRole('button', { name: 'Login' }).click();
  await expect(page.getByText('Sorry, a problem has occurred. Please try again.')).toBeVisible();
});
