/*
 * Turns the answers into labeled lines of plain text, joined by line breaks. Lines that don't
 * apply to the product or have no content become false or empty and are dropped at the end. The
 * caller passes the size already resolved, as chosenSize returns it.
 */
import type { TireSizeOption } from '../../../../core/records/vehicle';
import type { UserData } from '../../../../core/records/user-data';
import { OWN_TIRES, TireOptions } from './tire-options';

/** Writes the answers about new or flat tires for staff. */
export function tireNotes(
  isNewTires: boolean,
  options: TireOptions,
  size: TireSizeOption,
  customer: UserData,
): string {
  const { amount, brand, contactInfo, locations, otherPreference, preference, provider } = options;
  const lines = [
    `Please contact ${customer.firstName || 'the customer'} directly at ${contactOf(customer, contactInfo)} to confirm appointment. Add the customer approved price and appointment time to the notes here.`,
    isNewTires && answerLine('Tire Amount', amount),
    isNewTires && answerLine('Preferred Communication', contactInfo),
    isNewTires &&
      provider === OWN_TIRES &&
      `Customer Provided Tires: Brand and model: { ${brand || 'none specified'} }`,
    !isNewTires && `Tire Locations: { ${locations.join(', ')} }`,
    sizeLine(size),
    `Tire Preference: { ${preference || 'none selected'} }`,
    otherPreference && `Other Notes: { ${otherPreference} }`,
  ];
  // Removes the false and empty entries, so a flat tire yields no amount or provider lines and no
  // blank gaps.
  return lines.filter((line) => line).join('\n');
}

function contactOf({ email, phone }: UserData, contactInfo: string): string {
  // Flat tires have no question about contact, so their notes name no address even if the
  // customer's phone is known.
  if (!contactInfo) return '';
  // Anything but "Email" means the phone, calls and texts alike.
  return (contactInfo === 'Email' ? email : phone) ?? '';
}

const answerLine = (name: string, answer: string) =>
  answer ? `${name}: { ${answer} }` : `${name} { none selected }`;

/**
 * The word "Aftermarket" is what tireSizes puts on the custom entry. Its measures are spelled out
 * here, as in 225/65R17, because the word alone tells staff nothing.
 */
const sizeLine = ({ aspectRatio, rimSize, size, width }: TireSizeOption) =>
  size === 'Aftermarket'
    ? `TireSize: { Aftermarket: ${width}/${aspectRatio}R${rimSize} }`
    : `Tire Size: { ${size} }`;
