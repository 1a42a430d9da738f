/** The reply of every backend call. `responseCode` decides, not the HTTP status. */
export interface ApiResponse {
  readonly responseCode: number;
  readonly message?: string;
  /** Set in place of a code when the backend has not answered; 0 when the connection was lost. */
  readonly httpStatus?: number;
}

/** A reply with the fields of its own operation. */
export type Reply<Fields = object> = ApiResponse & Readonly<Fields>;
