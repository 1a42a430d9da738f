/*
 * Shows a Google map with markers, and converts positions to the script's own format on the way
 * from the inputs to the template. Centre, zoom and markers follow their inputs, so a new centre
 * still moves the map. Fitting the view to the markers happens once, when the library hands over
 * the finished map.
 */
import { Component, computed, effect, input, signal, untracked } from '@angular/core';
import { GoogleMap, MapMarker as GoogleMapMarker } from '@angular/google-maps';
import type { MapMarker, MapWidget, Position } from './map-widget';

@Component({
  selector: 'app-google-map',
  imports: [GoogleMap, GoogleMapMarker],
  template: `
    <google-map
      width="100%"
      height="100%"
      [center]="googleCenter()"
      [zoom]="zoom()"
      [options]="options"
      (mapInitialized)="map.set($event)"
    >
      @for (marker of googleMarkers(); track $index) {
        <map-marker [options]="marker" />
      }
    </google-map>
  `,
  styles: ':host { display: block; height: 100%; }',
})
export class GoogleMapComponent implements MapWidget {
  readonly markers = input<readonly MapMarker[]>([]);
  readonly center = input.required<Position>();
  readonly zoom = input(16);
  readonly zoomControl = input(true);
  readonly fit = input(false);

  protected readonly map = signal<google.maps.Map | null>(null);
  protected readonly googleCenter = computed(() => toGoogle(this.center()));
  /**
   * Stays one and the same object, so the library never sees new options.
   */
  protected readonly options = { streetViewControl: false };
  protected readonly googleMarkers = computed(() =>
    this.markers().map((marker) => ({ position: toGoogle(marker), title: marker.title, icon: marker.icon })),
  );

  constructor() {
    // Later on, nothing may take away the part of the map that somebody has chosen: neither a marker that moves, nor new
    // `options`, with which the library sets centre and zoom again.
    effect(() => {
      // Only the map is tracked. If showMarkers were tracked too, each marker that moves would fit
      // the view again.
      const map = this.map();
      if (map) untracked(() => this.showMarkers(map));
    });
    effect(() => this.map()?.setOptions({ zoomControl: this.zoomControl() }));
  }

  private showMarkers(map: google.maps.Map): void {
    // Bounds around a single marker have no extent and would zoom in as far as possible, so centre
    // and zoom apply instead.
    if (!this.fit() || this.markers().length < 2) return;
    const bounds = new google.maps.LatLngBounds();
    for (const marker of this.markers()) bounds.extend(toGoogle(marker));
    map.fitBounds(bounds);
  }
}

function toGoogle({ latitude, longitude }: Position): google.maps.LatLngLiteral {
  return { lat: latitude, lng: longitude };
}
