import type { UserEventType } from '../constants/user-event-type';
import { consoleLog } from '../../platform/log';

/** An event for the analytics bus. */
export interface TagManagerEvent {
  readonly action: string;
  readonly properties?: {
    readonly category?: string;
    readonly label?: string;
    readonly value?: number | string;
    readonly currency?: string;
    readonly content_name?: string;
    readonly content_category?: string;
    /** Fields that the tag manager gets beside the others. */
    readonly gtmCustom?: object;
  };
}

/** The visitor's browser, as every user event names it. */
export interface UserDetails {
  readonly browser?: string | null;
  readonly browserVersion?: string | null;
  readonly oS?: string | null;
  readonly device?: string | null;
  readonly agent?: string | null;
  readonly ipAddress?: string | null;
}

/**
 * A request as the event log names it. Every operation of the backend's services is one. To record another event type,
 * a page passes `{ ...operation, eventType }`.
 */
export interface LoggedRequest {
  readonly path: string;
  readonly eventType?: UserEventType | null;
}

/** An entry of the backend's event log. */
export interface UserEvent extends UserDetails {
  readonly category?: string;
  readonly type?: number;
  readonly name?: string;
  readonly component?: string;
  readonly responseCode?: number;
  /** Base64 of the JSON text of what only some events carry. */
  readonly detail?: string;
  readonly userId?: number;
  readonly prospectId?: number;
  /** Additional fields of the caller. */
  readonly [field: string]: unknown;
}

/** A user event before it is completed: `ga` and `internal` become its `detail`. */
export interface UserEventDraft extends UserEvent {
  readonly ga?: TagManagerEvent;
  readonly internal?: {
    readonly endpoint?: string;
    readonly endpointParams?: unknown;
    readonly [field: string]: unknown;
  };
}

/** Fields of request bodies that must not be logged. */
const secretFields = ['nonce', 'password'];

export function eventDetail(
  ga: UserEventDraft['ga'],
  internal: UserEventDraft['internal'],
): string | undefined {
  try {
    const record = { ga: ga ?? null, internal: internal ?? null };
    const text = JSON.stringify(record, (field, value: unknown) =>
      secretFields.includes(field) ? undefined : value,
    );
    return base64(text);
  } catch (error) {
    consoleLog(error);
    return undefined;
  }
}

/** In bytes. A function takes only a limited number of arguments. */
const CHUNK = 8_192;

/** Encodes a text as the event log needs it for `detail`: UTF-8 in Base64. */
export function base64(text: string): string {
  const bytes = new TextEncoder().encode(text);
  const parts = Array.from({ length: Math.ceil(bytes.length / CHUNK) }, (_, part) =>
    String.fromCharCode(...bytes.subarray(part * CHUNK, (part + 1) * CHUNK)),
  );
  return btoa(parts.join(''));
}
