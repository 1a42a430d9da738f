import { afterRenderEffect, inject } from '@angular/core';
import { BookingAnswers, Picks } from '../stored/booking-answers';

/**
 * Copies what a form shows into the pick of its step after each change. `shown` returns null while the cart holds the
 * same. To be called while the component with the form is created.
 */
export function copyIntoPick<Step extends keyof Picks>(step: Step, shown: () => Picks[Step] | null): void {
  const pick = inject(BookingAnswers).picked(step);
  afterRenderEffect(() => pick.set(shown()));
}
