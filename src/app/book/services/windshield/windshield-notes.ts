export const NEW_WINDSHIELD = 'I want a new windshield';
export const OTHER_GLASS = 'Other glass is broken';

/** What staff read about broken glass. */
export const windshieldNotes = (issue: string, additionalNotes: string) =>
  `WINDSHIELD\n${issue}\n${additionalNotes}`;
