/*
 * Checks that the box reports a press but goes on showing `ticked`, both when that stays 'some'
 * and when it becomes true.
 */
import { TestBed } from '@angular/core/testing';
import { TickBoxComponent } from './tick-box.component';

it('shows whether the row is selected, even if a press has changed the box', async () => {
  const fixture = TestBed.createComponent(TickBoxComponent);
  const box = (fixture.nativeElement as HTMLElement).getElementsByTagName('input')[0];
  const ticks: boolean[] = [];
  fixture.componentInstance.pressed.subscribe((isTicked) => ticks.push(isTicked));
  fixture.componentRef.setInput('name', 'select all');

  fixture.componentRef.setInput('ticked', 'some');
  await fixture.whenStable();
  // The browser itself clears `indeterminate` here, while `ticked` remains 'some', so its binding
  // has no change to write.
  box.click();
  await fixture.whenStable();
  expect([box.indeterminate, ticks]).toEqual([true, [true]]);

  fixture.componentRef.setInput('ticked', true);
  await fixture.whenStable();
  expect([box.indeterminate, box.checked]).toEqual([false, true]);
});
