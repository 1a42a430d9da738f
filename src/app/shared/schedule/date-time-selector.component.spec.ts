/*
 * Checks that a press on a day replaces the shown times during that same click, so that a second
 * press without any wait already lands on the new day.
 */
import { TestBed } from '@angular/core/testing';
import { DateTimeSelectorComponent } from './date-time-selector.component';

it('selects a time of the day that the customer has pressed just before', async () => {
  const fixture = TestBed.createComponent(DateTimeSelectorComponent);
  const days = [4, 5].map((day) => ({
    date: new Date(2027, 0, day).getTime(),
    times: [8, 14].map((hour) => new Date(2027, 0, day, hour).getTime()),
  }));
  fixture.componentRef.setInput('days', days);
  fixture.componentRef.setInput('selectedTime', days[0].times[1]);
  await fixture.whenStable();

  const press = (text: string) =>
    [...(fixture.nativeElement as HTMLElement).querySelectorAll('label')]
      .find(({ textContent }) => textContent.includes(text))
      ?.click();
  press('Jan 5');
  // Nothing is awaited before this press. If the labels still belonged to January 4, it would
  // select 14:00 of that day.
  press('2:00');
  await fixture.whenStable();
  expect(fixture.componentInstance.selectedTime()).toBe(days[1].times[1]);
});
