export interface CsvTable<Line> {
  readonly headers: readonly string[];
  /** Each line as a record under the headers of the first line, with the row number that office programs show. */
  readonly lines: readonly { readonly row: number; readonly record: Line }[];
  /**
   * Rows with more cells than there are headers, or with an opening quotation mark and no closing one. It is unclear
   * which cell belongs where.
   */
  readonly unreadable: readonly number[];
}

/** Stands for a cell without its closing quotation mark. No text contains this code. */
const UNCLOSED = '\uFFFF';

/** Reads a file's text. Office programs save tables in UTF-8 or, as plain CSV, in Windows-1252. */
export async function textOfCsv(file: Blob): Promise<string> {
  const bytes = await file.arrayBuffer().catch(() => new ArrayBuffer(0));
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    return new TextDecoder('windows-1252').decode(bytes);
  }
}

/** Reads a table. The library for this is loaded on first use. */
export async function readCsvText<Line>(text: string): Promise<CsvTable<Line>> {
  const { default: csv } = await import('papaparse');
  // Only the first line shows which delimiter is used: further down, texts and numbers may contain commas.
  const [heading = ''] = /[^\r\n]+/.exec(text) ?? [];
  const { data: titles, meta } = csv.parse<readonly string[]>(heading);
  const { delimiter } = meta;
  const pairedText = withPairedQuotes(text, delimiter, titles[0]?.length ?? 1);
  const { data } = csv.parse<readonly string[]>(pairedText, { delimiter });
  const [first, ...rows] = data
    .map((cells, index) => ({ row: index + 1, cells }))
    .filter(({ cells }) => !areBlank(cells));
  const headers = first?.cells ?? [];
  const { readable = [], unreadable = [] } = Object.groupBy(rows, ({ cells }) =>
    areBlank(cells.slice(headers.length)) && !cells.includes(UNCLOSED) ? 'readable' : 'unreadable',
  );
  const recordOf = (cells: readonly string[]) => {
    const entries = headers.map((header, column) => [header, cells[column] ?? ''] as const);
    // Of two columns with the same title, the last one that isn't empty counts.
    const { empty = [], filled = [] } = Object.groupBy(entries, ([, cell]) =>
      cell.trim() ? 'filled' : 'empty',
    );
    return Object.fromEntries([...empty, ...filled]) as Line;
  };
  return {
    headers,
    lines: readable.map(({ row, cells }) => ({ row, record: recordOf(cells) })),
    unreadable: unreadable.map(({ row }) => row),
  };
}

const areBlank = (cells: readonly string[]) => cells.every((cell) => !cell.trim());

/**
 * Quotes cells such as `"Big" van`, which only look quoted: the parser would read on to the next quote, rows below. A
 * quoted cell may have several lines, but none of them is a row of its own, with as many cells as there are `columns`.
 */
function withPairedQuotes(text: string, delimiter: string, columns: number): string {
  const end = `${delimiter}\\r\\n`;
  const lineBreak = text.includes('\r\n') ? '\\r\\n' : '\\n';
  const cell = `(?:"(?:[^"\\r\\n]|"")*"|"(?=[${end}])|(?!")[^${end}]*)`;
  const ownRow = `${lineBreak}${cell}(?:[${delimiter}]${cell}){${columns - 1}}(?:[\\r\\n]|$)`;
  const quoted = `"(?:(?!${ownRow})[^"]|"")*"(?=[ \\t]*(?:[${end}]|$))`;
  const cells = new RegExp(`(?<=^|[${end}])(?:${quoted}|([^${end}]*))`, 'g');
  return text.replace(cells, (cell, unquoted?: string) => {
    const quotes = unquoted?.match(/"/g)?.length ?? 0;
    if (quotes % 2 === 1 && unquoted?.startsWith('"')) return UNCLOSED;
    return unquoted && quotes > 0 ? `"${unquoted.replaceAll('"', '""')}"` : cell;
  });
}

/** Names the rows as office programs do. If there are many, only the first ones are named. */
export function namesOfRows(rows: readonly number[]): string {
  const shown = rows.slice(0, 20).map(String);
  const others = rows.length - shown.length;
  const names = new Intl.ListFormat('en-US').format(others > 0 ? [...shown, `${others} more`] : shown);
  return `${rows.length === 1 ? 'Row' : 'Rows'} ${names}`;
}

export async function writeCsvText(records: readonly object[], columns: readonly string[]): Promise<string> {
  const { default: csv } = await import('papaparse');
  return csv.unparse([...records], { columns: [...columns] });
}
