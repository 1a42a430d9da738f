/** The reply of every backend call. `responseCode` decides, not the HTTP status. */
export interface ApiResponse {
  readonly responseCode: number;
  readonly message?: string;
}

/** A reply with the fields of its own operation. */
export type Reply<Fields = object> = ApiResponse & Readonly<Fields>;
