/** The records that name the id in the given field, or all of them when there is no id. */
export function filterById<Field extends string, Item extends Readonly<Partial<Record<Field, number>>>>(
  list: readonly Item[] | null | undefined,
  field: Field,
  id: number | string | null | undefined,
): readonly Item[] {
  const wanted = Number(id) || 0;
  return (list ?? []).filter((record) => !wanted || record[field] === wanted);
}
