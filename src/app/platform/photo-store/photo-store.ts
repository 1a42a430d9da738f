import { inject, Service } from '@angular/core';
import type { PhotoCredentials } from './photo-credentials';
import type { PhotoPlace } from './photo-place';
import { SETTINGS } from '../settings';

export function areValid(credentials: PhotoCredentials | null | undefined): credentials is PhotoCredentials {
  return !!credentials && Date.parse(credentials.expiration) > Date.now();
}

/** Uploads customers' photos and makes links to them. The credentials are the signed-in user's, and only in memory. */
@Service()
export class PhotoStore {
  private readonly settings = inject(SETTINGS);
  private credentials: PhotoCredentials | null = null;

  /** Returns the last credentials, or null if they have expired. */
  validCredentials(): PhotoCredentials | null {
    return areValid(this.credentials) ? this.credentials : null;
  }

  setCredentials(credentials: PhotoCredentials): void {
    this.credentials = credentials;
  }

  removeCredentials(): void {
    this.credentials = null;
  }

  async upload(photo: Blob, place: PhotoPlace, credentials: PhotoCredentials): Promise<void> {
    const client = await this.client(credentials);
    const reply = await client.fetch(this.address(place), { method: 'PUT', body: photo });
    if (!reply.ok) throw new Error(`The photo store answered ${reply.status}.`);
  }

  /** Returns an address that shows the photo for a limited time, without any credentials. */
  async readLink(place: PhotoPlace, credentials: PhotoCredentials): Promise<string> {
    const client = await this.client(credentials);
    const request = await client.sign(this.address(place), { aws: { signQuery: true } });
    return request.url;
  }

  private async client({ accessKeyId, secretAccessKey, sessionToken }: PhotoCredentials) {
    const { AwsClient } = await import('aws4fetch');
    const region = this.settings.photoRegion;
    return new AwsClient({ accessKeyId, secretAccessKey, sessionToken, region, service: 's3', retries: 2 });
  }

  private bucketAddress(): string {
    const { photoBucket, photoRegion, photoEndpoint } = this.settings;
    if (photoEndpoint) return `${photoEndpoint}/${photoBucket}`;
    const store = `s3.${photoRegion}.amazonaws.com`;
    // The store's certificate is not valid for a host name with a bucket's dots in it.
    return photoBucket.includes('.') ? `https://${store}/${photoBucket}` : `https://${photoBucket}.${store}`;
  }

  private address({ folder, identifier }: PhotoPlace): string {
    return `${this.bucketAddress()}/${folder}/${identifier}.jpeg`;
  }
}
