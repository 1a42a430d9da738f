/**
 * Gathers the sizes of dialogs and screens and the texts of quote buttons, which as const makes
 * read-only with literal types.
 */
export const DIALOG_SIZE = {
  WIDTH: { SMALL: '250px', LARGE: '600px', EXTRA_LARGE: '900px', MAX: 'none' },
  HEIGHT: '100%',
  /** Where dialogs take the full height. */
  BREAK_POINT_MAX_WIDTH: '(max-width: 599px)',
} as const;

/** In pixels. */
export const SCREEN_WIDTH = {
  MIN_DESKTOP_WIDTH: 991,
  MAX_MOBILE_WIDTH: 600,
} as const;

export const QUOTE_BUTTON_LABEL = {
  fleetLabel: 'Schedule services',
  getQuoteLabel: 'Get a quote',
} as const;
