import type { Page } from '@playwright/test';

// The services step of a booking, and the dialog that asks about one service.

export const dialog = (page: Page) => page.getByRole('dialog', { name: 'Service Options & Details' });
export const list = (page: Page) => page.locator('app-service-list');
export const entry = (page: Page, name: string) => list(page).getByRole('button', { name, exact: true });
export const box = (page: Page, name: string) => list(page).getByRole('checkbox', { name, exact: true });
export const select = (page: Page) => dialog(page).getByRole('button', { name: 'Select service' }).click();
