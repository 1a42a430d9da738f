/**
 * Accepts digits only, in any number; `92101-1234` and an empty text fail.
 */
export const ZIP_REGEXP = /^\d+$/;
