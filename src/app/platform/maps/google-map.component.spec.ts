/*
 * Runs the map component against a stub of the google.maps script and checks which calls reach the
 * map. The markers are fitted once, and neither a marker that moves nor a changed control may
 * alter the view afterwards.
 */
import { inputBinding, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { GoogleMapComponent } from './google-map.component';

it('shows all markers at first, and then leaves the view as people have chosen it', async () => {
  const map = { setOptions: vi.fn(), setCenter: vi.fn(), setZoom: vi.fn(), fitBounds: vi.fn() };
  // The mock wraps an ordinary function because an arrow function cannot be called with new. The
  // object it returns takes the place of the new instance.
  const returning = (object: object) =>
    vi.fn(function () {
      return object;
    });
  const marker = {
    setMap: vi.fn(),
    setOptions: vi.fn(),
    setPosition: vi.fn(),
    setTitle: vi.fn(),
    setIcon: vi.fn(),
  };
  const maps = {
    Map: returning(map),
    Marker: returning(marker),
    LatLngBounds: returning({ extend: vi.fn() }),
    event: { removeListener: vi.fn(), addListener: vi.fn() },
  };
  vi.stubGlobal('google', { maps });
  const job = { latitude: 47, longitude: -122, title: 'Job' };
  const technician = signal({ latitude: 48, longitude: -121, title: 'Dana' });
  const isZoomable = signal(true);
  const fixture = TestBed.createComponent(GoogleMapComponent, {
    bindings: [
      inputBinding('center', () => job),
      inputBinding('fit', () => true),
      inputBinding('zoomControl', isZoomable),
      inputBinding('markers', () => [job, technician()]),
    ],
  });
  await vi.waitFor(() => expect(map.fitBounds).toHaveBeenCalledOnce());

  technician.update((former) => ({ ...former, latitude: 47.5 }));
  isZoomable.set(false);
  await fixture.whenStable();
  expect(map.fitBounds).toHaveBeenCalledOnce();
  expect(map.setCenter).not.toHaveBeenCalled();
  // Options that also held a centre or a zoom would undo what people have chosen.
  expect(map.setOptions.mock.lastCall).toEqual([{ zoomControl: false }]);
});
