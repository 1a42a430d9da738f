import { defineConfig } from '@playwright/test';
import chromium from '@sparticuz/chromium';
import { mkdirSync } from 'node:fs';
import { tmpdir, userInfo } from 'node:os';
import { join } from 'node:path';

/** The package unpacks its browser into the temporary folder, where other users can't run it. */
async function ownBrowser(): Promise<string> {
  const shared = tmpdir();
  const own = join(shared, `vidadi-${userInfo().username}`);
  mkdirSync(own, { recursive: true });
  process.env['TMPDIR'] = own;
  return chromium.executablePath().finally(() => (process.env['TMPDIR'] = shared));
}

// The backend's times are local ones, so the sandbox lives in the visitor's time zone.
const timezoneId = 'America/Los_Angeles';
const port = process.env['E2E_PORT'] ?? '4310';
// The package's browser runs on Linux; other systems have their own Chrome.
const browser = process.platform === 'linux' ? { executablePath: await ownBrowser() } : { channel: 'chrome' };

export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  // Some tests go through a whole booking.
  timeout: 90_000,
  expect: { timeout: 10_000 },
  // A browser and its page keep two cores busy. With more workers, all tests take longer.
  workers: '50%',
  forbidOnly: !!process.env['CI'],
  reporter: 'list',
  use: {
    baseURL: `http://localhost:${port}`,
    launchOptions: browser,
    locale: 'en-US',
    timezoneId,
    // Lists and dialogs ignore presses while they fade, for a time that depends on the machine.
    contextOptions: { reducedMotion: 'reduce' },
  },
  webServer: {
    command: `node sandbox/main.ts --client ${process.env['E2E_CLIENT'] ?? 'dist/web/browser'} --port ${port}`,
    url: `http://localhost:${port}`,
    env: { TZ: timezoneId },
    reuseExistingServer: !process.env['CI'],
  },
});
