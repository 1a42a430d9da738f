import type { Type } from '@angular/core';
import type { CardGateway } from './card-gateway/card-gateway';
import type { MapWidget, Position } from './maps/map-widget';
import type { Places } from './maps/places';

/**
 * The outside services whose libraries cannot be pointed at another address. Each is loaded on first use. The build
 * settings choose between the real services and their stand-ins in the sandbox.
 */
export interface OutsideServices {
  cardGateway(): Promise<CardGateway>;
  places(): Promise<Places>;
  mapWidget(): Promise<Type<MapWidget>>;
  /** Returns the position of an address, or null if it is unknown. */
  locate(address: string): Promise<Position | null>;
}
