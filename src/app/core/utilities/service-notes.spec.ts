/*
 * Runs the parser on a table of notes, from plain words to diagnoses that break off, and compares
 * the whole result. A row that expects only `cust_notes` is one whose text comes back unchanged.
 */
import { parseServiceNotes } from './service-notes';

describe('the notes of a service', () => {
  // The text up to `Diag:` is dropped, so the first question is empty. Line breaks become spaces,
  // which is why the later questions begin with one.
  const diagnosis = (name: string) =>
    `${name}Diag: {Brakes}\nWhen? {At noon: always}\nWhich one: left {Yes}\nUser Notes: {Since\nMay}`;

  it.each([
    ['are the words of the customer', 'Please hurry', { cust_notes: 'Please hurry' }],
    [
      'contain a whole diagnosis',
      diagnosis('Diagnostic Inspection\n'),
      {
        cust_notes: 'Since May',
        diag_notes: [
          { question: '', answer: 'Brakes' },
          { question: ' When?', answer: 'At noon: always' },
          { question: ' Which one: left', answer: 'Yes' },
        ],
      },
    ],
    ['name another entry', 'Noise diag: {Brakes}', { cust_notes: 'Brakes', diag_notes: [] }],
    ['break off', 'Diag: {Brakes', { cust_notes: 'Diag: {Brakes' }],
    [
      'break off after an answer',
      'Diag: {Brakes} When? {At User Notes: {}',
      { cust_notes: '', diag_notes: [{ question: 'Diag:', answer: 'Brakes' }] },
    ],
  ])('%s', (_, notes, expected) => {
    expect(parseServiceNotes(notes)).toEqual(expected);
  });
});
