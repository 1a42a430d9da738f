export interface CsvTable<Line> {
  readonly headers: readonly string[];
  /** Each line as a record under the headers of the first line, with the row number that office programs show. */
  readonly lines: readonly { readonly row: number; readonly record: Line }[];
  /** Rows with more cells than there are headers. It is unclear which cell belongs where. */
  readonly unreadable: readonly number[];
}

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
  const { delimiter } = csv.parse(heading).meta;
  const { data } = csv.parse<readonly string[]>(withPairedQuotes(text, delimiter), { delimiter });
  const [first, ...rows] = data
    .map((cells, index) => ({ row: index + 1, cells }))
    .filter(({ cells }) => !areBlank(cells));
  const headers = first?.cells ?? [];
  const { readable = [], unreadable = [] } = Object.groupBy(rows, ({ cells }) =>
    areBlank(cells.slice(headers.length)) ? 'readable' : 'unreadable',
  );
  const recordOf = (cells: readonly string[]) =>
    Object.fromEntries(headers.map((header, column) => [header, cells[column] ?? ''])) as Line;
  return {
    headers,
    lines: readable.map(({ row, cells }) => ({ row, record: recordOf(cells) })),
    unreadable: unreadable.map(({ row }) => row),
  };
}

const areBlank = (cells: readonly string[]) => cells.every((cell) => !cell.trim());

/** Quotes cells such as `"Big" van`, which only look quoted: the parser would read on to the next quote, rows below. */
function withPairedQuotes(text: string, delimiter: string): string {
  const end = `${delimiter}\\r\\n`;
  const cells = new RegExp(`(?<=^|[${end}])(?:"(?:[^"]|"")*"(?=[ \\t]*(?:[${end}]|$))|([^${end}]*))`, 'g');
  return text.replace(cells, (cell, unquoted?: string) =>
    unquoted?.includes('"') ? `"${unquoted.replaceAll('"', '""')}"` : cell,
  );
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
