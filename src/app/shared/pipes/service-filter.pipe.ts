import { Injectable, Pipe, PipeTransform } from '@angular/core';
import { SERVICE_STATUS_DECLINED } from '../../core/constants/jobs';

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'serviceFilter' })
export class ServiceFilterPipe implements PipeTransform {
  /** The services that will be done: all but those that the customer declined. */
  transform<Item extends { readonly name?: string; readonly status?: number }>(
    services: readonly Item[] | null | undefined,
  ): readonly Item[] {
    return (services ?? []).filter(({ status }) => status !== SERVICE_STATUS_DECLINED);
  }
}
