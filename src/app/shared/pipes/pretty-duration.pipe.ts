import { Injectable, Pipe, PipeTransform } from '@angular/core';

/** Writes a duration in hours: "1 hour 30 minutes" for 1.3. It is rounded up to a quarter of an hour. */
export function prettyDuration(hours: number | string | null | undefined): string {
  const duration = Math.ceil(parseFloat(String(hours)) * 4) / 4;
  const wholeHours = duration >= 1 ? `${Math.floor(duration)} hour${duration >= 2 ? 's' : ''}` : '';
  const minutes = (duration * 60) % 60;
  return wholeHours + (minutes > 0 ? ` ${minutes} minutes` : '');
}

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'prettyDuration' })
export class PrettyDurationPipe implements PipeTransform {
  readonly transform = prettyDuration;
}
