/*
 * Tests through a minimal panel that stored answers survive the panel itself. Each call of the
 * helper creates a panel, reads its field, may type into it and destroys it again, so only
 * BookingAnswers can carry text from one call to the next.
 */
import { Component, computed } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { TestBed } from '@angular/core/testing';
import { BookingAnswers } from '../../stored/booking-answers';
import { ServicePanel } from './service-panel';

@Component({
  selector: 'app-lights',
  imports: [FormField],
  template: `<input aria-label="Which light?" [formField]="lights.which" />`,
})
class LightsComponent extends ServicePanel {
  protected readonly lights = form(this.storedAnswers(() => ({ which: '' })));

  override readonly finished = computed(() => ({ notes: this.lights().value().which }));
}

/** Opens the panel for a vehicle and types the given text. Returns the text that was there before. */
async function open(vehicleId: number, typed?: string): Promise<string> {
  const panel = TestBed.createComponent(LightsComponent);
  panel.componentRef.setInput('choice', { entry: { name: 'Lights' }, vehicle: { id: vehicleId } });
  await panel.whenStable();
  const field = (panel.nativeElement as HTMLElement).querySelector('input') as HTMLInputElement;
  // Has to be read before typing, since it shows what the panel restored.
  const before = field.value;
  if (typed) {
    field.value = typed;
    field.dispatchEvent(new Event('input'));
    expect(panel.componentInstance.complete()).toEqual({ notes: typed });
  }
  // Destroying the panel also runs its last store of the answers, as closing it would.
  panel.destroy();
  return before;
}

it('shows the former answers again for the same entry and the same vehicle', async () => {
  TestBed.configureTestingModule({ providers: [BookingAnswers] });
  expect(await open(1, 'left')).toBe('');
  // The entry's name is the same, so only the vehicle's id keeps 'left' out of this panel.
  expect(await open(2)).toBe('');
  expect(await open(1)).toBe('left');
});
