import type { DiagCategory } from '../../core/records/diagnosis';

/** Returns the categories that contain at least one word of the search, or a part of it. */
export function searchCategories(
  categories: readonly DiagCategory[],
  query: string,
): readonly DiagCategory[] {
  if (!query) return categories;
  const wanted = query.toLowerCase().trim().split(/\s+/);
  return categories.filter((category) =>
    wordsOf(category).some((word) => wanted.some((one) => word.includes(one) || one.includes(word))),
  );
}

const wordsOf = ({ tags, category, text }: DiagCategory) =>
  [...(tags ?? []).map(({ tag }) => tag), ...category.split(' '), ...text.split(' ')]
    .map((word) => word.toLowerCase().replace(/[,.!?]/g, ''))
    .filter(Boolean);
