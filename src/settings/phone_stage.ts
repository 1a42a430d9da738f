/*
 * Joins the stage deployment with the phone edition, and takes the real outside services instead
 * of the sandbox's.
 */
import { realServices } from '../app/platform/real-services';
import { BuildSettings } from './build-settings';
import { deployment } from './deployment/stage';
import { phone } from './editions';
import { appVersion } from './version';

export const settings: BuildSettings = { ...deployment, ...phone, appVersion, outside: realServices };
