/*
 * Runs the import from both sources, pasted text and a file, against a `UserService` whose only
 * method is a mock. The replies are set for each case, and the checks follow the request, the
 * emitted vehicles and what the page shows. The work is asynchronous, hence the `waitFor` around
 * results.
 */
import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';
import { UserService } from '../../core/user/user.service';
import { VehicleImportComponent } from './vehicle-import.component';

describe('VehicleImportComponent', () => {
  const importVehicles = vi.fn();
  const imported = vi.fn();
  // Inside a quoted cell, a doubled quotation mark stands for one, so the label in `rows` has
  // single marks around blue.
  const table = 'label,vin\n"my ""blue"" honda",1M8GDM9AXKP042788\n';
  const rows = [{ label: 'my "blue" honda', vin: '1M8GDM9AXKP042788' }];

  // Also drops return values, so that a reply set by one case can't answer the next.
  beforeEach(() => vi.resetAllMocks());

  async function open() {
    TestBed.configureTestingModule({ providers: [{ provide: UserService, useValue: { importVehicles } }] });
    const fixture = TestBed.createComponent(VehicleImportComponent);
    fixture.componentRef.setInput('userId', 7);
    fixture.componentInstance.imported.subscribe(imported);
    await fixture.whenStable();
    const page = fixture.nativeElement as HTMLElement;
    const text = page.querySelector('textarea') as HTMLTextAreaElement;
    const file = page.querySelector('input') as HTMLInputElement;
    return { page, text, file, press: () => page.querySelector('button')?.click() };
  }

  it('sends the pasted text, and keeps it in the field until it has been imported', async () => {
    // A failing request has to end as an ordinary reply without vehicles, which shows the error
    // and leaves the text.
    importVehicles.mockReturnValueOnce(throwError(() => 'Server error'));
    const { page, text, press } = await open();
    text.value = table;
    press();
    await vi.waitFor(() => expect(page.textContent).toContain('Error importing vehicles.'));
    expect(text.value).toContain('honda');

    // Success is judged by the returned vehicles, not by the response code.
    importVehicles.mockReturnValueOnce(of({ responseCode: 101, vehicles: [{ id: 1 }] }));
    press();
    await vi.waitFor(() => expect(imported).toHaveBeenCalledWith([{ id: 1 }]));
    expect(importVehicles).toHaveBeenLastCalledWith({ userId: 7, vehicles: rows });
    expect(text.value).toBe('');
  });

  it('sends the vehicles of a file, and sends nothing if there are none', async () => {
    importVehicles.mockReturnValue(of({ responseCode: 100 }));
    const { page, file } = await open();
    const choose = (content: string, name: string) => {
      const value = [new File([content], name)];
      // `files` can't be filled by plain assignment here, so a property on the element hides it.
      // It is configurable because `choose` defines it twice.
      Object.defineProperty(file, 'files', { value, configurable: true });
      file.dispatchEvent(new Event('change'));
    };
    choose('label,vin\n', 'empty.csv');
    await vi.waitFor(() => expect(page.textContent).toContain('empty.csv'));
    // The import must be over before the next file is chosen, since a busy component ignores it.
    await vi.waitFor(() => expect(page.querySelector('app-vidadi-spinner')).toBeNull());
    expect(importVehicles).not.toHaveBeenCalled();
    choose(table, 'cars.csv');
    await vi.waitFor(() => expect(page.textContent).toContain('Error importing vehicles.'));
    expect(importVehicles).toHaveBeenCalledWith({ userId: 7, vehicles: rows });
    // The name of a file stays after a failure, but would be cleared after a success.
    expect(page.textContent).toContain('cars.csv');
  });
});
