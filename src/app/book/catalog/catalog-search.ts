import type { CatalogEntry } from '../../core/records/service-item';

/** Returns the entries that match the search. The custom service is always one of them. */
export function searchCatalog(catalog: readonly CatalogEntry[], term: string): readonly CatalogEntry[] {
  const wanted = term.toLowerCase();
  return catalog.filter(
    ({ id, name, tags = [] }) =>
      id === 0 || [name, ...tags].some((word) => isFound(wanted, word.toLowerCase())),
  );
}

/**
 * Whether the word contains the letters of the search in their order. Customers may leave letters out ("brke") or type
 * one twice ("oill").
 */
function isFound(term: string, word: string): boolean {
  let position = 0;
  return [...term].every((letter) => {
    position = word.indexOf(letter, position);
    return position >= 0;
  });
}
