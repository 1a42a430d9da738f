/** The lines of a table, each a record under the names of the first line. Loads its library on first use. */
export async function readCsvText<Line>(text: string) {
  const { default: csv } = await import('papaparse');
  const { data, meta } = csv.parse<Line>(text.replace(/^\uFEFF/, ''), {
    header: true,
    skipEmptyLines: 'greedy',
  });
  return { headers: meta.fields ?? [], records: data };
}

export async function writeCsvText(records: readonly object[], columns: readonly string[]): Promise<string> {
  const { default: csv } = await import('papaparse');
  return csv.unparse([...records], { columns: [...columns] });
}
