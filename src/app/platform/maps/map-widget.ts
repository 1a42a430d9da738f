import type { InputSignal } from '@angular/core';

export interface Position {
  readonly latitude: number;
  readonly longitude: number;
}

export interface MapMarker extends Position {
  readonly title: string;
  /** The address of a picture; without one the map draws its standard pin. */
  readonly icon?: string;
}

/** A component that fills its place with a map and shows markers on it. With `fit`, all markers are in view. */
export interface MapWidget {
  readonly markers: InputSignal<readonly MapMarker[]>;
  readonly center: InputSignal<Position>;
  readonly zoom: InputSignal<number>;
  readonly zoomControl: InputSignal<boolean>;
  readonly fit: InputSignal<boolean>;
}
