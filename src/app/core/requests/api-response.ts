/** The reply of every backend call. `responseCode` decides, not the HTTP status. */
export interface ApiResponse {
  readonly responseCode: number;
  readonly message?: string;
}
