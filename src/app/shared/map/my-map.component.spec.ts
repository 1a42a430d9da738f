import { Component, input, inputBinding, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { SETTINGS } from '../../platform/settings';
import type { MapMarker, MapWidget, Position } from '../../platform/maps/map-widget';
import { MyMapComponent } from './my-map.component';

@Component({
  selector: 'app-test-map',
  template: `
    {{ fit() ? 'all of' : 'around' }}
    @for (marker of markers(); track marker.title) {
      {{ marker.title }}
    }
  `,
})
class TestMapComponent implements MapWidget {
  /**
   * These names have to match the record that MyMapComponent hands to its outlet.
   */
  readonly markers = input<readonly MapMarker[]>([]);
  readonly center = input.required<Position>();
  readonly zoom = input(0);
  readonly zoomControl = input(false);
  readonly fit = input(false);
}

describe('MyMapComponent', () => {
  // Shared by the tests and bound as an input, so setting it later changes the component that is
  // already open.
  const technicianOnTheWay = signal(false);

  async function open(mapWidget: () => Promise<unknown>) {
    TestBed.configureTestingModule({
      providers: [{ provide: SETTINGS, useValue: { theme: 'vidadi', outside: { mapWidget } } }],
    });
    const position = Object.entries({
      centerLat: 47,
      centerLng: -122,
      lat: 47,
      lng: -122,
      latM: 48,
      lngM: -121,
    });
    const fixture = TestBed.createComponent(MyMapComponent, {
      bindings: [
        ...position.map(([name, value]) => inputBinding(name, () => value)),
        inputBinding('titleM', () => 'Dana'),
        inputBinding('mechanicMarkerVisible', technicianOnTheWay),
      ],
    });
    // Waits for the widget to load and be drawn, then joins the template's line breaks into single
    // spaces.
    return async () => {
      await fixture.whenStable();
      return fixture.nativeElement.textContent.replace(/\s+/g, ' ').trim();
    };
  }

  it.each([
    [true, 'all of Service location Dana', 'all of Service location'],
    [false, 'around Service location', 'around Service location Dana'],
  ])(
    'shows the same part of the map as at the beginning (technician on the way: %s)',
    async (visible, first, later) => {
      // The view is decided while the widget loads. With true it starts as "all of", and stays so
      // after Dana's marker has gone.
      technicianOnTheWay.set(visible);
      const shown = await open(async () => TestMapComponent);
      expect(await shown()).toBe(first);
      technicianOnTheWay.set(!visible);
      expect(await shown()).toBe(later);
    },
  );

  it("shows a message if the map service can't be reached", async () => {
    const shown = await open(() => Promise.reject(new Error('offline')));
    expect(await shown()).toBe("The map can't be shown right now.");
  });
});
