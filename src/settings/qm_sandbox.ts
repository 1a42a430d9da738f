/*
 * Shows the ravevav theme on the sandbox deployment, with the same servers and outside services as
 * the other sandbox builds.
 */
import { sandboxServices } from '../app/platform/sandbox-services';
import { BuildSettings } from './build-settings';
import { deployment } from './deployment/sandbox';
import { qm } from './editions';
import { appVersion } from './version';

export const settings: BuildSettings = { ...deployment, ...qm, appVersion, outside: sandboxServices };
