/*
 * Runs the form's `complete` while the test plays the backend. A visitor's location passes the
 * address check and is then saved, and a second call finds nothing to do. For a signed-in
 * customer, the session changes before the check is answered. Saving starts only after the check,
 * so the replies must come in that order.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import type { Location } from '../../core/records/location';
import { AuthService } from '../../core/session/auth.service';
import { tokenOf } from '../../core/session/session.testing';
import { NewLocationComponent } from './new-location.component';

const entered: Location = {
  address: '77 Cedar Court',
  city: 'Seattle',
  state: 'WA',
  zip: '98101',
  phone: '(206) 555-0188',
  countryCode: 'US',
  label: 'Home',
  type: 'Garage',
  notes: 'Left',
  keyDetails: 'Ring',
};

describe('NewLocationComponent', () => {
  const to = (path: string) => (request: { url: string }) => request.url.endsWith(path);

  function answer(path: string, reply: object): Promise<void> {
    const backend = TestBed.inject(HttpTestingController);
    // `complete` waits before it sends, so the request may not exist yet. `expectOne` throws until
    // it does, and `waitFor` tries again.
    return vi.waitFor(() => backend.expectOne(to(path)).flush(reply));
  }

  it('saves what a visitor has entered, and saves it again only after a change', async () => {
    const fixture = TestBed.createComponent(NewLocationComponent);
    const { componentInstance: form, componentRef } = fixture;
    componentRef.setInput('data', entered);
    const outcome = form.complete();
    // The first call is still running, so this one returns at once and sends nothing.
    await expect(form.complete()).resolves.toBeNull();
    await answer('/user/validatelocation', { responseCode: 101, market: 'SEA' });
    await answer('/user/newlocation', { responseCode: 100, locationId: 7, address: { zip: '98101-1234' } });
    // The address in the reply wins over what was sent, so '98101-1234' replaces '98101'.
    const location = { ...entered, country: 'US', market: 'SEA', zip: '98101-1234', id: 7 };
    expect(await outcome).toEqual({ location });

    // New `data` also resets what the form compares its content with, so this location counts as
    // unchanged.
    componentRef.setInput('data', location);
    expect(await form.complete()).toEqual({ location });
    TestBed.inject(HttpTestingController).expectNone(to('location'));
  });

  it('saves no place for somebody whom another tab signs in while the address is checked', async () => {
    const authService = TestBed.inject(AuthService);
    authService.updateLogin(tokenOf({ userid: 7 }));
    const { componentInstance: form, componentRef } = TestBed.createComponent(NewLocationComponent);
    componentRef.setInput('data', entered);
    void form.complete();
    const check = await vi.waitFor(() =>
      TestBed.inject(HttpTestingController).expectOne(to('/user/validatelocation')),
    );
    authService.updateLogin(tokenOf({ userid: 8 }));
    // The check itself succeeds, so only the changed session can stop the saving.
    check.flush({ responseCode: 100 });
    // `expectNone` sees only requests sent so far, so the form first gets time to continue.
    await new Promise((resolve) => setTimeout(resolve));
    TestBed.inject(HttpTestingController).expectNone(to('/user/addlocation'));
  });
});
