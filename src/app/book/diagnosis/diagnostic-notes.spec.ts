/*
 * Tests the two texts that come out of a diagnosis: the notes, which must survive being parsed
 * again, and the suggestions for staff.
 */
import { parseServiceNotes } from '../../core/utilities/service-notes';
import type { DiagWalk } from './diag-walk';
import { getNotes, getSuggestedServices } from './diagnostic-notes';

const category = { id: 1, category: 'brakes', text: 'My brakes', shortText: 'Brakes', diagQuestionId: 2 };
const answer = { text: 'When it rains', shortText: 'Rain', diagQuestionId: 2 };
const question = { id: 2, text: 'When do you hear it?', shortText: 'Heard', answers: [answer] };
/**
 * The null at the end marks finished questions, but the notes are built from the responses and not
 * from the path.
 */
const walk: DiagWalk = { category, path: [question, null], responses: [{ question, answer }] };

it('writes notes that the price page and the service report can read', () => {
  const notes = getNotes({ ...walk, notes: 'Only on Mondays' }, 'Noise');
  expect(notes).toBe('Noise\nDiag: {Brakes}\nHeard {Rain}\nUser Notes: {Only on Mondays}');
  // The parser takes what stands before each brace as the question, and line breaks come back as
  // spaces. So the entry's name joins the first label, and the next one begins with a space.
  expect(parseServiceNotes(notes)).toEqual({
    cust_notes: 'Only on Mondays',
    diag_notes: [
      { question: 'Noise Diag:', answer: 'Brakes' },
      { question: ' Heard', answer: 'Rain' },
    ],
  });
  // The braces for the customer's notes are written even when there are none.
  expect(getNotes({ ...walk, responses: [] }, 'Noise')).toBe('Noise\nDiag: {Brakes}\nUser Notes: {}');
});

it.each([
  [
    { decision: { productId: 1, name: 'Pads' }, alternates: [{ name: 'Rotors' }, { name: 'Caliper' }] },
    'Suggested Services\nDecision: Pads\nAlternate: Rotors\nAlternate: Caliper',
  ],
  [{ alternates: [{ name: 'Rotors' }] }, 'Suggested Services\nAlternate: Rotors'],
  [{}, ''],
])('tells staff about the result %j', (outcome, text) => {
  expect(getSuggestedServices(outcome)).toBe(text);
});
