/*
 * Checks the sequence of waiting texts with fake timers, driving the component through a signal
 * bound to its input.
 */
import { inputBinding, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { WaitingTextComponent, WaitingType } from './waiting-text.component';

describe('WaitingTextComponent', () => {
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => void vi.useRealTimers());

  it('shows one text after the other, and begins again for another type', async () => {
    const type = signal<WaitingType | ''>('pricing');
    const fixture = TestBed.createComponent(WaitingTextComponent, {
      bindings: [inputBinding('waitingType', type)],
    });
    // Advancing asynchronously also lets pending promises run, so the new text is rendered before
    // it is read.
    const textAfter = async (milliseconds: number) => {
      await vi.advanceTimersByTimeAsync(milliseconds);
      return fixture.nativeElement.textContent;
    };

    // The times add up: the texts are read after 2.9, 5.9, 8.9 and 11.9 seconds.
    expect(await textAfter(2_900)).toBe('Calculating your quote...');
    expect(await textAfter(3_000)).toBe('Looking up part prices...');
    expect(await textAfter(3_000)).toBe('Finalizing quote...');
    expect(await textAfter(3_000)).toBe('');

    type.set('bulkScheduling');
    expect(await textAfter(100)).toBe('Grouping quotes...');
    type.set('');
    // Without a type, the general text is still there after ten seconds.
    expect(await textAfter(10_000)).toBe('Loading...');
  });
});
