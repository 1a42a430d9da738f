/*
 * Tests the search by name and by tag: "kb" misses Brakes because its letters come in the wrong
 * order, while id 0 matches every term.
 */
import { searchCatalog } from './catalog-search';

it.each([
  ['', ['Brakes', 'Oil Change', 'Other']],
  ['brke', ['Brakes', 'Other']],
  ['BRAKES', ['Brakes', 'Other']],
  ['kb', ['Other']],
  ['oill', ['Oil Change', 'Other']],
  ['squeal', ['Brakes', 'Other']],
])('a search for "%s" finds %j', (term, found) => {
  const catalog = [
    { id: 1, name: 'Brakes', tags: ['Squeal'] },
    { id: 2, name: 'Oil Change' },
    { id: 0, name: 'Other' },
  ];
  expect(searchCatalog(catalog, term).map(({ name }) => name)).toEqual(found);
});
