/*
 * Joins the dev deployment with the web edition, so the client runs without a phone shell.
 */
import { realServices } from '../app/platform/real-services';
import { BuildSettings } from './build-settings';
import { deployment } from './deployment/dev';
import { web } from './editions';
import { appVersion } from './version';

export const settings: BuildSettings = { ...deployment, ...web, appVersion, outside: realServices };
