/*
 * Pairs the phone switch with a theme for each kind of build.
 */
import { Edition } from './build-settings';

export const web: Edition = { app: false, theme: 'vidadi' };
export const phone: Edition = { app: true, theme: 'vidadi' };
export const qm: Edition = { app: false, theme: 'ravevav' };
