import { NgComponentOutlet } from '@angular/common';
import { Component, computed, inject, input, OnInit, signal, Type } from '@angular/core';
import { SETTINGS } from '../../platform/settings';
import type { MapMarker, MapWidget } from '../../platform/maps/map-widget';

/** Shows on a map where a job takes place, and where the technician is on the way there. */
@Component({
  selector: 'app-my-map',
  imports: [NgComponentOutlet],
  template: `
    @if (failed()) {
      <p class="notice">The map can't be shown right now.</p>
    }
    <ng-container *ngComponentOutlet="widget(); inputs: widgetInputs()" />
  `,
  styles: `
    :host {
      display: block;
      height: 100%;
    }
  `,
})
export class MyMapComponent implements OnInit {
  private readonly settings = inject(SETTINGS);
  private readonly pin = `images/${this.settings.theme}-pin-32x32.png`;

  readonly centerLat = input.required<number>();
  readonly centerLng = input.required<number>();
  /** The position of the job. */
  readonly lat = input.required<number>();
  readonly lng = input.required<number>();
  /** The position of the technician. */
  readonly latM = input<number>();
  readonly lngM = input<number>();
  readonly titleM = input('');
  readonly mechanicMarkerVisible = input(false);
  readonly zoomControl = input(true);

  protected readonly widget = signal<Type<MapWidget> | null>(null);
  protected readonly failed = signal(false);
  /** Decided only once: a map that the user has moved must not jump when the technician appears or arrives. */
  private readonly mainFitBounds = signal(true);

  private readonly markers = computed<readonly MapMarker[]>(() => {
    const job = { latitude: this.lat(), longitude: this.lng(), title: 'Service location' };
    const [latitude, longitude] = [this.latM(), this.lngM()];
    if (!this.mechanicMarkerVisible() || latitude === undefined || longitude === undefined) return [job];
    return [job, { latitude, longitude, title: this.titleM(), icon: this.pin }];
  });

  /** A new record would bring the map back to its centre, so there is one only for a new place. */
  private readonly center = computed(() => ({ latitude: this.centerLat(), longitude: this.centerLng() }));
  protected readonly widgetInputs = computed(() => ({
    markers: this.markers(),
    center: this.center(),
    zoom: 16,
    zoomControl: this.zoomControl(),
    fit: this.mainFitBounds(),
  }));

  ngOnInit(): void {
    void this.loadWidget();
  }

  private async loadWidget(): Promise<void> {
    try {
      const widget = await this.settings.outside.mapWidget();
      this.mainFitBounds.set(this.mechanicMarkerVisible());
      this.widget.set(widget);
    } catch {
      this.failed.set(true);
    }
  }
}
