/**
 * Holds the one release number that the settings records share.
 */
export const appVersion = '2.2.42';
