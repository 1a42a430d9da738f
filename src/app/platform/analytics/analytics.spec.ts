/*
 * Checks that page views pass through withoutSecrets on their way to the Angulartics2 bus. The
 * router opens an address with a token, and the first reported path must have `:token` in its
 * place.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { Angulartics2 } from 'angulartics2';
import { firstValueFrom } from 'rxjs';
import { provideAnalytics } from './analytics';

describe('provideAnalytics', () => {
  it('reports page views without the secrets of their addresses', async () => {
    TestBed.configureTestingModule({
      providers: [provideRouter([{ path: '**', children: [] }]), provideAnalytics()],
    });
    const pageView = firstValueFrom(TestBed.inject(Angulartics2).pageTrack);
    await TestBed.inject(Router).navigateByUrl('/dynamic/SECRET?v=9');
    expect(await pageView).toEqual({ path: '/dynamic/:token?v=9' });
  });
});
