/** Temporary credentials that the backend issues for the photo store. */
export interface PhotoCredentials {
  readonly accessKeyId: string;
  readonly secretAccessKey: string;
  readonly sessionToken: string;
  readonly expiration: string;
}
