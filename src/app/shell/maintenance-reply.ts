import type { ApiResponse } from '../core/requests/api-response';

/** What the backend answers to everything while it is down for maintenance. */
export interface MaintenanceReply extends ApiResponse {
  /** When it expects to be back, as a local date text. */
  readonly maintenanceEnd?: string;
}

export function isMaintenanceReply(reply: unknown): reply is MaintenanceReply {
  return (reply as ApiResponse | null)?.responseCode === 2000;
}
