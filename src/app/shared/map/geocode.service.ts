import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { catchError, map, Observable, throwError } from 'rxjs';
import { failureText } from '../../core/requests/http-failure';
import { SETTINGS } from '../../core/settings';

export interface GeocodeResult {
  readonly geometry: { readonly location: { readonly lat: number; readonly lng: number } };
}

interface GeocodeReply {
  readonly status: string;
  readonly results?: readonly GeocodeResult[];
}

/** Finds where an address lies. */
@Service()
export class GeocodeService {
  private readonly http = inject(HttpClient);
  private readonly settings = inject(SETTINGS);

  /** Answers an empty list for an address that nobody knows, and fails with a text. */
  getCoordinates(address: string): Observable<readonly GeocodeResult[]> {
    const { geocodingUrl, googleMapsKey } = this.settings;
    const params = { address, key: googleMapsKey };
    return this.http.get<GeocodeReply>(`${geocodingUrl}/json`, { params }).pipe(
      map(({ status, results }) => (status === 'OK' && results) || []),
      catchError((failure: unknown) => throwError(() => failureText(failure))),
    );
  }
}
