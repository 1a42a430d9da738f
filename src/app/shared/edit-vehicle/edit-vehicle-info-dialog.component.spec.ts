/*
 * Opens the dialog as a page would, types into its inputs and checks what the returned promise
 * gives. The two tests cover a fleet, which has both fields, and a user without one.
 */
import { ApplicationRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { VidadiModalService } from '../modal/vidadi-modal.service';
import { openEditVehicleInfoDialog } from './edit-vehicle-info-dialog.component';

describe('openEditVehicleInfoDialog', () => {
  async function open(isFleet: boolean) {
    const data = { label: 'Work truck', mileage: 45000, isFleet };
    const result = openEditVehicleInfoDialog(TestBed.inject(VidadiModalService), data);
    await TestBed.inject(ApplicationRef).whenStable();
    return { result, inputs: document.querySelectorAll('input') };
  }

  // Compares the aria label first, so a button that has one is not found by its text. If no button
  // matches, nothing is clicked and the awaited result never arrives.
  function press(name: string): void {
    const buttons = [...document.querySelectorAll('button')];
    buttons.find((button) => (button.ariaLabel ?? button.textContent).trim() === name)?.click();
  }

  it('answers the typed texts, and an empty label if only spaces were typed', async () => {
    const { result, inputs } = await open(true);
    // The label comes first and the mileage second. Setting a value from code fires no event, so
    // the form learns of it only through the input event.
    inputs[1].value = '45,000';
    inputs[1].dispatchEvent(new Event('input'));
    inputs[0].value = '  ';
    inputs[0].dispatchEvent(new Event('input'));
    press('Save');
    expect(await result).toEqual({ label: '', mileage: '45,000' });
  });

  it('offers only the label outside fleets, and answers nothing if the user cancels', async () => {
    const { result, inputs } = await open(false);
    expect(inputs).toHaveLength(1);
    press('Cancel');
    expect(await result).toBeUndefined();
  });
});
