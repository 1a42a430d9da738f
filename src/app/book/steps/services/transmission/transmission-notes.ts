export const TRANSMISSION_DIAGNOSTIC = 'Transmission Diagnostic';

export const transmissionSymptoms = [
  'Fluid leak',
  'Delayed or erratic shift',
  'No forward or reverse',
  'Slipping gears',
  'Transmission overheats',
  'Trouble shifting',
  'RPM changes',
  'Strange noise',
  'I want to have my transmission flushed',
] as const;

/** Writes the answers about a transmission for staff. The symptoms count only if the customer wants a diagnosis. */
export function transmissionNotes(
  optionName: string,
  additionalNotes: string,
  symptoms: readonly string[],
): string {
  const symptomLines = transmissionSymptoms.map(
    (symptom) => `[${symptoms.includes(symptom) ? 'X' : '   '}] ${symptom}`,
  );
  const lines = [
    `TRANSMISSION: ${optionName}`,
    ...(additionalNotes ? [additionalNotes] : []),
    ...(optionName === TRANSMISSION_DIAGNOSTIC ? ['Symptoms:', ...symptomLines] : []),
  ];
  return lines.map((line) => `${line}\n`).join('');
}
