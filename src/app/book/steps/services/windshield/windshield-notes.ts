export const NEW_WINDSHIELD = 'I want a new windshield';
export const OTHER_GLASS = 'Other glass is broken';

/** Writes the answers about broken glass for staff. */
export const windshieldNotes = (issue: string, additionalNotes: string) =>
  `WINDSHIELD\n${issue}\n${additionalNotes}`;
