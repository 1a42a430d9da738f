import type { CatalogEntry } from '../../core/records/service-item';

/** The entries that a search finds. The custom service is always among them. */
export function searchCatalog(catalog: readonly CatalogEntry[], term: string): readonly CatalogEntry[] {
  const wanted = term.toLowerCase();
  return catalog.filter(
    ({ id, name, tags = [] }) =>
      id === 0 || [name, ...tags].some((word) => isFound(wanted, word.toLowerCase())),
  );
}

/** Letters may be left out ("brke"), and doubled ones stand for one, but their order counts. */
function isFound(term: string, word: string): boolean {
  let position = 0;
  return [...term].every((letter) => {
    position = word.indexOf(letter, position);
    return position >= 0;
  });
}
