/**
 * A fixed answer, or a function (for instance a signal). The function is called again when a signal that it reads
 * changes.
 */
export type Condition = boolean | (() => boolean);

export function isMet(condition: Condition): boolean {
  return typeof condition === 'function' ? condition() : condition;
}
