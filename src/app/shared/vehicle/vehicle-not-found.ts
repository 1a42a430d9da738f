/*
 * Holds the text for a failed vehicle look-up, as a hint alone and within an error.
 */
import type { ErrorRecord } from '../errors/error-record';

export const vehicleHint =
  'First, check to make sure everything is entered correct. If it is, please enter your vehicle by Make, Model, and Year.';

export const vehicleNotFound: ErrorRecord = {
  header: "Bummer! We couldn't find your vehicle.",
  message: vehicleHint,
};
