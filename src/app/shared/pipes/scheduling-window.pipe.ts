import { formatDate } from '@angular/common';
import { inject, Injectable, LOCALE_ID, Pipe, PipeTransform } from '@angular/core';
import { ConstantsService } from '../../core/constants.service';
import { HOUR } from '../../core/utilities/dates';
import { isNotEmpty } from '../../core/utilities/emptiness';

/** Writes when the technician arrives: "9:00 AM to 12:00 PM", or only the start time if there is no such window. */
@Injectable({ providedIn: 'root' })
// The pipe is not pure, since the backend's windows may load after the time was first shown.
@Pipe({ name: 'schedulingWindow', pure: false })
export class SchedulingWindowPipe implements PipeTransform {
  private readonly constantsService = inject(ConstantsService);
  private readonly locale = inject(LOCALE_ID);

  transform(
    start: number | null | undefined,
    market: string | null | undefined,
    isFleet = false,
    useWindow: boolean | null = true,
  ): string {
    if (typeof start !== 'number' || !start) return '';
    const window = this.constantsService.getSchedulingWindow(market);
    const applies = useWindow && isNotEmpty(window) && (!isFleet || window.fleet);
    if (!applies) return this.shortTime(start);
    const { pre = 0, post = 0 } = window;
    return `${this.shortTime(start - pre * HOUR)} to ${this.shortTime(start + post * HOUR)}`;
  }

  private shortTime(time: number): string {
    return formatDate(time, 'shortTime', this.locale);
  }
}
