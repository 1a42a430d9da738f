/** The ids of the selected entries of a list, in the order in which they were selected. */
export type Marks = ReadonlySet<number>;

interface Entry {
  readonly id?: number;
}

export function withMarks(marks: Marks, entries: readonly Entry[], isMarked: boolean): Marks {
  const changed = new Set(marks);
  for (const { id = 0 } of entries) {
    if (isMarked) changed.add(id);
    else changed.delete(id);
  }
  return changed;
}

/** Returns what the check box for all entries shows. */
export function areMarked(entries: readonly Entry[], marks: Marks): boolean | 'some' {
  const isMarked = ({ id = 0 }: Entry) => marks.has(id);
  return entries.some(isMarked) && (entries.every(isMarked) || 'some');
}
