/*
 * Checks how CSV text becomes records keyed by the header's titles, each with its row number,
 * while unreadable rows are reported by number. The first test also decodes the bytes of a saved
 * file.
 */
import { readCsvText, textOfCsv } from './csv';

/**
 * Writes one byte per character, so "é" becomes the single byte 0xE9, which is not valid UTF-8
 * before a comma. Characters above U+00FF would be cut to their low byte.
 */
const windows1252 = (text: string) => new Blob([Uint8Array.from(text, (letter) => letter.charCodeAt(0))]);

it.each([
  ['as plain CSV', windows1252],
  ['in UTF-8', (text: string) => new Blob([text])],
  ['in UTF-8 that says so', (text: string) => new Blob(['\uFEFF', text])],
])('reads a table that an office program has saved %s', async (_, save) => {
  const rows = [
    'vin;label',
    'A1;José, "Big" van',
    'B2;"Big" van',
    '',
    'C3;"Van; ""old""\r\nand blue"',
    'D4;"open',
    'E5;Van;old',
    'F6;"last";',
  ];
  const { headers, lines, unreadable } = await readCsvText(await textOfCsv(save(rows.join('\r\n'))));
  expect(headers).toEqual(['vin', 'label']);
  // The header is row 1. The blank row 4 gives no record but still counts, and C3 is one row
  // despite its line break.
  expect(lines).toEqual([
    { row: 2, record: { vin: 'A1', label: 'José, "Big" van' } },
    { row: 3, record: { vin: 'B2', label: '"Big" van' } },
    { row: 5, record: { vin: 'C3', label: 'Van; "old"\r\nand blue' } },
    { row: 8, record: { vin: 'F6', label: 'last' } },
  ]);
  // Row 6 never closes its quotation mark, and row 7 has three filled cells under two titles. The
  // empty third cell of row 8 does no harm.
  expect(unreadable).toEqual([6, 7]);
});

it.each([
  ['a mark of inches further down', ['vin,label', 'A1,"open', 'B2,Van 12"', 'C3,x'], ['B2', 'C3'], [2]],
  ['marks for "the same as above"', ['vin,label', 'A1,Van', 'B2,"', 'C3,"', 'D4,x'], ['A1', 'D4'], [3, 4]],
  ['rows of one cell', ['vin', '"A1', 'B2', 'C3"'], ['B2', 'C3"'], [2]],
  ['other quoted cells', ['vin,label,km', 'A1,"open,7', 'B2,Van 5","1,200"', 'C3,x,7'], ['B2', 'C3'], [2]],
])(
  'names the row whose quotation mark is not closed, and reads those below: %s',
  async (_, rows, vins, open) => {
    const { lines, unreadable } = await readCsvText<{ vin: string }>(rows.join('\n'));
    expect(lines.map(({ record }) => record.vin)).toEqual(vins);
    expect(unreadable).toEqual(open);
  },
);

it('reads lines within a cell that an office program has saved, though they look like rows', async () => {
  // The rows end in \r\n and the cell holds a bare \n, whereas the tables above join their rows
  // with \n alone.
  const { lines } = await readCsvText('vin,place\r\nA1,"12 Main St\nSeattle, WA"\r\n');
  expect(lines).toEqual([{ row: 2, record: { vin: 'A1', place: '12 Main St\nSeattle, WA' } }]);
});

it('reads the filled one of two columns with the same title', async () => {
  const { lines } = await readCsvText('vin,label,label\nA1,Van,\nB2,,Truck');
  expect(lines.map(({ record }) => record)).toEqual([
    { vin: 'A1', label: 'Van' },
    { vin: 'B2', label: 'Truck' },
  ]);
});
