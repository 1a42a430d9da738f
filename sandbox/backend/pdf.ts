/*
 * Writes a PDF file by hand, from its header to its trailer. The page's content is put together
 * first, because its object has to state its length. The objects follow while their positions are
 * noted, and the closing table is made from these positions.
 */
import type { Pdf } from './operation.ts';

/**
 * Parentheses enclose a text in PDF and the backslash escapes, so each of them needs a backslash
 * in front, or a line with a bracket could end its text early.
 */
const escaped = (text: string) => text.replace(/[\\()]/g, '\\$&');

/** Writes a PDF file of one page, with a title and lines of text below it. */
export function writePdf({ title, lines }: Pdf): Buffer {
  // Td moves relative to the line before, so each line lands 18 points lower. The first is at 760
  // - 14 - 18 = 728, the second at 710.
  const text = lines.map((line) => `0 -18 Td (${escaped(line)}) Tj`).join('\n');
  const content = `BT /F1 20 Tf 60 760 Td (${escaped(title)}) Tj\n/F1 11 Tf 0 -14 Td\n${text}\nET`;
  // An object's number is its place in this list plus one, and references such as "4 0 R" rely on
  // it. Adding or moving an object means renumbering them.
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 612 842] /Contents 4 0 R /Resources << /Font << /F1 5 0 R >> >> >>',
    `<< /Length ${Buffer.byteLength(content, 'latin1')} >>\nstream\n${content}\nendstream`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica >>',
  ];

  let file = '%PDF-1.4\n';
  const offsets = objects.map((object, index) => {
    // Characters can be counted as bytes because the file is encoded as latin1, with one byte for
    // each. The header has 9, so the first offset is 0000000009.
    const offset = file.length;
    file += `${index + 1} 0 obj\n${object}\nendobj\n`;
    return String(offset).padStart(10, '0');
  });
  // Each entry must be exactly 20 bytes long, so the space before the line break has to stay. The
  // first entry stands for object 0, which is why the counts below are one higher than the number
  // of objects.
  const table = ['0000000000 65535 f ', ...offsets.map((offset) => `${offset} 00000 n `)].join('\n');
  // This has to be read before the table is added, since startxref must point at the table's
  // beginning.
  const start = file.length;
  file += `xref\n0 ${objects.length + 1}\n${table}\n`;
  file += `trailer\n<< /Size ${objects.length + 1} /Root 1 0 R >>\nstartxref\n${start}\n%%EOF\n`;
  return Buffer.from(file, 'latin1');
}
