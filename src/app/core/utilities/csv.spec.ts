import { readCsvText, textOfCsv } from './csv';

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
  expect(lines).toEqual([
    { row: 2, record: { vin: 'A1', label: 'José, "Big" van' } },
    { row: 3, record: { vin: 'B2', label: '"Big" van' } },
    { row: 5, record: { vin: 'C3', label: 'Van; "old"\r\nand blue' } },
    { row: 6, record: { vin: 'D4', label: '"open' } },
    { row: 8, record: { vin: 'F6', label: 'last' } },
  ]);
  expect(unreadable).toEqual([7]);
});
