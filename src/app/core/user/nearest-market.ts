import type { Position } from '../../platform/maps/map-widget';
import { MARKETS } from '../constants/markets';

/** A hundred miles: farther from every market, a place is outside the service area. */
const FARTHEST = 160_934;

export async function nearestMarket(position: Position): Promise<string> {
  const { findNearest, getDistance } = await import('geolib');
  const nearest = findNearest(position, [...MARKETS]) as (typeof MARKETS)[number];
  return getDistance(position, nearest) > FARTHEST ? 'out_of_area' : nearest.market;
}
