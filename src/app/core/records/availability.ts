import type { Location } from './location';

/** A period in which a technician is free, in local wall-clock texts. */
export interface TimeWindow {
  readonly startDate: string;
  readonly endDate: string;
}

export interface CalendarDay {
  /** The day's midnight. */
  readonly day: string;
  readonly times?: readonly TimeWindow[];
}

export interface AvailabilityRequest {
  /** The period asked about, in local wall-clock texts. */
  readonly start?: string;
  readonly end?: string;
  /** How long the job takes. */
  readonly bookingHours?: number | string;
  readonly leadTime?: number | string;
  readonly services?: readonly number[];
  readonly optimized?: boolean;
  /** The request or job whose time is to be changed. */
  readonly jobRequestId?: number;
  readonly jobId?: number;
  readonly vehicleId?: number;
  // The place, given in one of these ways.
  readonly locationId?: number;
  readonly address?: Location;
  readonly zip?: string;
  readonly market?: string;
  readonly userPartnerId?: number | null;
  readonly includeProviderDetails?: boolean;
  /** The technician whom the customer asks for. */
  readonly providerId?: number;
}

export interface Availability {
  /** What is free in the period asked about. */
  readonly availability?: readonly TimeWindow[];
  /** The days that can be booked, in their order. */
  readonly calendar?: readonly CalendarDay[];
  /** Only the start of each window can be booked, not any time in it. */
  readonly optimized?: boolean;
  readonly providerDetails?: readonly {
    readonly id: number;
    readonly firstName?: string;
    readonly lastName?: string;
  }[];
}
