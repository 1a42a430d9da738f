/*
 * Checks that words from tags and text are found regardless of case and punctuation, and that a
 * blank search finds everything.
 */
import { searchCategories } from './category-search';

const category = (id: number, text: string, ...tags: readonly string[]) => ({
  id,
  category: 'problem',
  text,
  shortText: text,
  tags: tags.map((tag) => ({ tag })),
  diagQuestionId: 1,
});
const categories = [
  category(1, "It won't start!", 'dead', 'check engine'),
  category(2, 'Brakes make noise, sometimes', 'squeal'),
];

// Parts match both ways: "squealing" contains the tag "squeal", and "engine" is contained in
// "check engine".
it.each([
  ['', [1, 2]],
  ['  ', [1, 2]],
  ['START!', [1]],
  ['start', [1]],
  ['squealing', [2]],
  ['engine', [1]],
  ['dead  squ', [1, 2]],
  ['xyz', []],
])('finds for "%s" the categories %j', (query, found) => {
  expect(searchCategories(categories, query).map(({ id }) => id)).toEqual(found);
});
