/**
 * Reads a mileage as people write it, also "45,000 miles" or "88k". Returns null if the text is no mileage, or if it is
 * 0, which means unknown.
 */
export function mileageFrom(text: string): number | null {
  const withoutGroups = text.trim().replace(/[,.\s](?=\d{3}(\D|$))/g, '');
  const written = withoutGroups.replace(/^(\d{1,3})\s?k\b/i, (_, thousands: string) => `${thousands}000`);
  const [, miles] = /^(\d+)([.,]\d*)?\s*(mi\.?|miles)?$/i.exec(written) ?? [];
  return Number(miles) || null;
}
