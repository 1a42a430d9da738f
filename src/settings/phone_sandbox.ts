/*
 * Joins the sandbox deployment with the phone edition, whose app switch makes the start wait for
 * the phone's shell.
 */
import { sandboxServices } from '../app/platform/sandbox-services';
import { BuildSettings } from './build-settings';
import { deployment } from './deployment/sandbox';
import { phone } from './editions';
import { appVersion } from './version';

export const settings: BuildSettings = { ...deployment, ...phone, appVersion, outside: sandboxServices };
