import { Injectable, Pipe, PipeTransform } from '@angular/core';
import { SERVICE_STATUS_DECLINED } from '../../core/constants/jobs';

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'serviceFilter' })
export class ServiceFilterPipe implements PipeTransform {
  /** Returns the services that will be done: all except those that the customer has declined. */
  transform<Item extends { readonly name?: string; readonly status?: number }>(
    services: readonly Item[] | null | undefined,
  ): readonly Item[] {
    return (services ?? []).filter(({ status }) => status !== SERVICE_STATUS_DECLINED);
  }
}
