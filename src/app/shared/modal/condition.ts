/** A fixed answer, or a function (a signal, too) that is asked again whenever what it reads changes. */
export type Condition = boolean | (() => boolean);

export function holds(condition: Condition): boolean {
  return typeof condition === 'function' ? condition() : condition;
}
