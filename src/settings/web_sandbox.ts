/*
 * Provides the record that settings.ts exports until a build replaces that file: the web edition
 * on the sandbox.
 */
import { sandboxServices } from '../app/platform/sandbox-services';
import { BuildSettings } from './build-settings';
import { deployment } from './deployment/sandbox';
import { web } from './editions';
import { appVersion } from './version';

export const settings: BuildSettings = { ...deployment, ...web, appVersion, outside: sandboxServices };
