import type { Type } from '@angular/core';
import type { CardGateway } from './card-gateway/card-gateway';
import type { MapWidget, Position } from './maps/map-widget';
import type { Places } from './maps/places';

/**
 * The outside services whose libraries cannot be pointed at another address. Each loads on first use;
 * the build settings choose between the real ones and the stand-ins of the sandbox.
 */
export interface OutsideServices {
  cardGateway(): Promise<CardGateway>;
  places(): Promise<Places>;
  mapWidget(): Promise<Type<MapWidget>>;
  /** The position of an address, or null if it is unknown. */
  locate(address: string): Promise<Position | null>;
}
