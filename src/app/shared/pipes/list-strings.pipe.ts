/*
 * Joins one field's values with commas, for templates and code alike.
 */
import { Injectable, Pipe, PipeTransform } from '@angular/core';

/** Lists one field of all records: "Oil change, Brakes". */
export function listStrings<Key extends string>(
  list: readonly Readonly<Partial<Record<Key, string | number | null>>>[] | null | undefined,
  key: Key,
): string {
  // A record without a value keeps its place as an empty text between the commas.
  return (list ?? []).map((record) => record[key] ?? '').join(', ');
}

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'listStrings' })
export class ListStringsPipe implements PipeTransform {
  readonly transform = listStrings;
}
