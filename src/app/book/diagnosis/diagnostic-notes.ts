import type { DiagDecisionReply } from '../../core/records/diagnosis';
import type { DiagWalk } from './diag-walk';

/** What technicians read about a diagnosis. `parseServiceNotes` takes it apart again, so its form is fixed. */
export function getNotes({ category, responses, notes = '' }: DiagWalk, entryName: string): string {
  return [
    entryName,
    `Diag: {${category?.shortText ?? ''}}`,
    ...responses.map(({ question, answer }) => `${question.shortText} {${answer.shortText}}`),
    `User Notes: {${notes}}`,
  ].join('\n');
}

/** What the backend made of the answers, for staff. Empty when it made nothing of them. */
export function getSuggestedServices({ decision, alternates }: DiagDecisionReply = {}): string {
  const suggested = [
    ...(decision ? [`Decision: ${decision.name}`] : []),
    ...(alternates ?? []).map(({ name }) => `Alternate: ${name}`),
  ];
  return suggested.length > 0 ? ['Suggested Services', ...suggested].join('\n') : '';
}
