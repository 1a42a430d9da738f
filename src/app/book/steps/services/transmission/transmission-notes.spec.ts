/*
 * Pins the exact text of the transmission notes, down to the final line break. The first row
 * passes a symptom with a service other than the diagnostic and expects it to be left out.
 */
import { transmissionNotes } from './transmission-notes';

it.each<[string, string, string[], string]>([
  ['Clutch Replacement', '', ['Fluid leak'], 'TRANSMISSION: Clutch Replacement\n'],
  [
    'Transmission Diagnostic',
    'Grinds in third gear',
    ['Fluid leak', 'Slipping gears'],
    `TRANSMISSION: Transmission Diagnostic
Grinds in third gear
Symptoms:
[X] Fluid leak
[   ] Delayed or erratic shift
[   ] No forward or reverse
[X] Slipping gears
[   ] Transmission overheats
[   ] Trouble shifting
[   ] RPM changes
[   ] Strange noise
[   ] I want to have my transmission flushed
`,
  ],
])('tells staff about a %s', (option, additionalNotes, symptoms, notes) => {
  expect(transmissionNotes(option, additionalNotes, symptoms)).toBe(notes);
});
