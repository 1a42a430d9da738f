/*
 * Positions markers as percentages of the host's box, without any map library. The first markers,
 * or else the `center` and `zoom` inputs, give a view: a middle point and the number of degrees
 * that fit across the box. The zoom buttons only narrow or widen this view. `placedMarkers` then
 * measures each current marker against it for the template. Everything is derived through signals,
 * so a changed input moves the markers without a further call.
 */
import { Component, computed, input, linkedSignal, signal } from '@angular/core';
import type { MapMarker, MapWidget, Position } from './map-widget';

/** Stands in for the map widget in the sandbox: drawn streets, with the markers where they belong. */
@Component({
  selector: 'app-sandbox-map',
  template: `
    @for (marker of placedMarkers(); track $index) {
      <span
        role="img"
        [class.pin]="!marker.icon"
        [attr.aria-label]="marker.title"
        [title]="marker.title"
        [style.left.%]="marker.left"
        [style.top.%]="marker.top"
      >
        @if (marker.icon) {
          <img [src]="marker.icon" alt="" />
        }
      </span>
    }
    @if (zoomControl()) {
      <div class="zoom">
        <button type="button" aria-label="Zoom in" (click)="zoomBy(1)">+</button>
        <button type="button" aria-label="Zoom out" (click)="zoomBy(-1)">−</button>
      </div>
    }
  `,
  styles: `
    :host {
      display: block;
      position: relative;
      height: 100%;
      overflow: hidden;
      background:
        repeating-linear-gradient(var(--mat-sys-surface) 0 8px, transparent 8px 72px),
        repeating-linear-gradient(90deg, var(--mat-sys-surface) 0 8px, transparent 8px 96px),
        var(--mat-sys-surface-container-high);
    }
    span {
      position: absolute;
      translate: -50% -100%;
    }
    .pin {
      width: 24px;
      height: 24px;
      border-radius: 50% 50% 50% 0;
      rotate: -45deg;
      background: var(--mat-sys-error);
    }
    .zoom {
      position: absolute;
      right: 8px;
      bottom: 8px;
      display: grid;
    }
    button {
      width: 40px;
      height: 40px;
      border: 0;
      background: var(--mat-sys-surface);
      color: var(--mat-sys-on-surface);
      font-size: 1.5rem;
    }
  `,
})
export class SandboxMapComponent implements MapWidget {
  readonly markers = input<readonly MapMarker[]>([]);
  readonly center = input.required<Position>();
  readonly zoom = input(16);
  readonly zoomControl = input(true);
  readonly fit = input(false);

  /** How far the visitor has zoomed in since the map was shown. */
  private readonly steps = signal(0);

  /** The map shows the place of its first markers, wherever they move later. */
  private readonly firstMarkers = linkedSignal<readonly MapMarker[], readonly MapMarker[]>({
    source: this.markers,
    // `first` is undefined only in the first run. Later runs return the old value, so the view
    // does not jump when a marker moves. An empty list is a value too and is kept.
    computation: (markers, first) => first?.value ?? markers,
  });
  private readonly view = computed(() => {
    const markers = this.firstMarkers();
    // A single marker has no extent to fit, so it is shown around `center`, as without `fit`.
    const { center, degrees } = this.fit() && markers.length > 1 ? around(markers) : this.centered();
    // Each step in halves the degrees: at zoom 16 they are 720 / 65536, about 0.011, and after one
    // step about 0.0055. Negative steps double them.
    return { center, degrees: degrees / 2 ** this.steps() };
  });

  protected readonly placedMarkers = computed(() => {
    const { center, degrees } = this.view();
    // The middle of the view lies at 50 %. A marker a quarter of `degrees` to the east gets a
    // `left` of 75, and one a quarter to the north a `top` of 25, because latitude grows upwards
    // and `top` downwards. Markers beyond the view fall outside 0 to 100 and are cut off by the
    // host.
    return this.markers().map((marker) => ({
      ...marker,
      left: 50 + ((marker.longitude - center.longitude) / degrees) * 100,
      top: 50 - ((marker.latitude - center.latitude) / degrees) * 100,
    }));
  });

  protected zoomBy(steps: number): void {
    this.steps.update((current) => current + steps);
  }

  private centered() {
    return { center: this.center(), degrees: 720 / 2 ** this.zoom() };
  }
}

/** Returns the middle of the positions, and how much of the world shows all of them with room to spare. */
function around(positions: readonly Position[]) {
  const latitudes = positions.map(({ latitude }) => latitude);
  const longitudes = positions.map(({ longitude }) => longitude);
  // Without positions these would be infinite; `view` calls this with two or more.
  const [south, north] = [Math.min(...latitudes), Math.max(...latitudes)];
  const [west, east] = [Math.min(...longitudes), Math.max(...longitudes)];
  // The factor 1.5 puts the outermost positions of the longer side at about 17 % and 83 %. The
  // least extent of 0.001 keeps the later division from dividing by zero when all positions are
  // the same.
  return {
    center: { latitude: (south + north) / 2, longitude: (west + east) / 2 },
    degrees: Math.max(north - south, east - west, 0.001) * 1.5,
  };
}
