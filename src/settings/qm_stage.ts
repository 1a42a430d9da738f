/*
 * Joins the ravevav theme with a stage deployment of its own, separate from the phone build's.
 */
import { realServices } from '../app/platform/real-services';
import { BuildSettings } from './build-settings';
import { deployment } from './deployment/qm_stage';
import { qm } from './editions';
import { appVersion } from './version';

export const settings: BuildSettings = { ...deployment, ...qm, appVersion, outside: realServices };
