import type { StepName } from '../steps/step-names';

/** Scrolls to the top of the page, or to the step's card if that is too far down. */
export function bringIntoView(step: StepName): void {
  const card = document.getElementById(step);
  if (!card) return;
  scrollTo(0, 0);
  if (card.getBoundingClientRect().top > innerHeight / 2) card.scrollIntoView();
}

export function focusStep(step: StepName): void {
  document.getElementById(step)?.querySelector('h1')?.focus({ preventScroll: true });
}
