/* eslint-disable no-console -- before the client runs, nothing else can say why it does not. */
import { LOCALE_ID, mergeApplicationConfig } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { loadCredentials } from './app/platform/credentials/credential-store';
import { phoneShellReady } from './app/platform/phone-shell/phone-shell';
import { AppRootComponent } from './app/shell/app-root.component';
import { appConfig } from './app/shell/app.config';
import { browserLocale } from './app/shell/start/browser-locale';
import { settings } from './settings/settings';

async function start(): Promise<void> {
  if (settings.hmr) {
    console.error('Hot module replacement is not available in this build.');
    console.error('Switch the setting "hmr" off and reload the page.');
    return;
  }
  // The client reads the session synchronously from its first moment on, and expects the phone's plugins by then.
  const [locale] = await Promise.all([
    browserLocale(),
    loadCredentials(),
    settings.app ? phoneShellReady() : undefined,
  ]);
  const localeConfig = { providers: [{ provide: LOCALE_ID, useValue: locale }] };
  await bootstrapApplication(AppRootComponent, mergeApplicationConfig(appConfig, localeConfig));
}

start().catch((error: unknown) => console.error(error));
