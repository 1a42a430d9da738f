import type { DiagDecisionReply } from '../../core/records/diagnosis';
import type { DiagWalk } from './diag-walk';

/**
 * Writes the answers of a diagnosis for the technician. `parseServiceNotes` reads this text again, so its form must not
 * change.
 */
export function getNotes({ category, responses, notes = '' }: DiagWalk, entryName: string): string {
  return [
    entryName,
    `Diag: {${category?.shortText ?? ''}}`,
    ...responses.map(({ question, answer }) => `${question.shortText} {${answer.shortText}}`),
    `User Notes: {${notes}}`,
  ].join('\n');
}

/** Writes for staff what the backend suggested because of the answers. Empty if it suggested nothing. */
export function getSuggestedServices({ decision, alternates }: DiagDecisionReply = {}): string {
  const suggested = [
    ...(decision ? [`Decision: ${decision.name}`] : []),
    ...(alternates ?? []).map(({ name }) => `Alternate: ${name}`),
  ];
  return suggested.length > 0 ? ['Suggested Services', ...suggested].join('\n') : '';
}
