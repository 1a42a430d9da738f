/** A mileage as people write it, "45,000" too. Null when it is none, or 0, which stands for an unknown one. */
export function mileageFrom(text: string): number | null {
  const withoutGroups = text.trim().replace(/[,.\s](?=\d{3}(\D|$))/g, '');
  return /^\d+(\.\d*)?$/.test(withoutGroups) ? Math.floor(Number(withoutGroups)) || null : null;
}
