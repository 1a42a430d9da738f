/** Where a photo lies in the photo store. */
export interface PhotoPlace {
  readonly folder: string;
  readonly identifier: string;
}
