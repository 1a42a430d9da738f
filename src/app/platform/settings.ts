/*
 * Makes the build settings injectable; the factory supplies them without a provider.
 */
import { InjectionToken } from '@angular/core';
import type { BuildSettings } from '../../settings/build-settings';
import { settings } from '../../settings/settings';

export const SETTINGS = new InjectionToken<BuildSettings>('build settings', { factory: () => settings });
