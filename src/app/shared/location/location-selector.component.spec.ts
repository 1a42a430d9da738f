/*
 * Checks when the selector hands out a location for a booking, and with which details. Each test
 * first calls `show`, which renders the component and keeps its fixture in a shared variable.
 * `type` edits the fields of that fixture, so it works only after `show`.
 */
import { ComponentFixture, TestBed } from '@angular/core/testing';
import type { Location } from '../../core/records/location';
import { LocationSelectorComponent } from './location-selector.component';

const home: Location = { id: 1, address: '1 Home Road', type: 'Garage', notes: 'Left', keyDetails: 'Ring' };

describe('LocationSelectorComponent', () => {
  let fixture: ComponentFixture<LocationSelectorComponent>;

  async function show(...userLocations: readonly Location[]): Promise<LocationSelectorComponent> {
    fixture = TestBed.createComponent(LocationSelectorComponent);
    fixture.componentRef.setInput('userLocations', userLocations);
    await fixture.whenStable();
    return fixture.componentInstance;
  }

  function type(label: string, text: string): void {
    const field = fixture.nativeElement.querySelector(`[aria-label="${label}"]`) as HTMLTextAreaElement;
    field.value = text;
    // Setting `value` from code fires no event, and without one the form would keep its old text.
    field.dispatchEvent(new Event('input'));
  }

  it.each<[string, Location, boolean]>([
    ['a described location', home, true],
    ['a location without notes', { ...home, notes: '' }, false],
    ['a location without parking type', { ...home, type: undefined }, false],
    ['a shared location, whatever the organisation left out', { id: 2, shared: true }, true],
  ])('answers %s only if its details are complete', async (_, location, isComplete) => {
    const selector = await show(location);
    // For missing details `complete` returns null, which gives undefined here. The shared location
    // passes without them because its fields are disabled, and disabled fields are not validated.
    expect(selector.complete()?.id).toBe(isComplete ? location.id : undefined);
  });

  it('reports changed details only once the notes and the key details have both changed', async () => {
    const selector = await show(home);
    type('Location Notes', 'Right');
    // 'Right' differs from 'Left', but the key details are still 'Ring'.
    expect(selector.detailsChanged()).toBe(false);
    type('Key Notes', 'Knock');
    expect(selector.detailsChanged()).toBe(true);
    expect(selector.complete()).toEqual({ ...home, notes: 'Right', keyDetails: 'Knock' });
  });
});
