/*
 * Joins a value and its unit in a plain function, which the pipe offers to templates.
 */
import { Injectable, Pipe, PipeTransform } from '@angular/core';

/** Writes a measured value with its unit: "6 mm", "85%". */
export function checklistRangeUnit(value: number | string | undefined, unit = ''): string {
  // Only a unit that begins with a letter, digit or underscore is set apart.
  const gap = /^\w/.test(unit) ? ' ' : '';
  return value === undefined ? '' : `${value}${gap}${unit}`;
}

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'checklistRangeUnit' })
export class ChecklistRangeUnitPipe implements PipeTransform {
  readonly transform = checklistRangeUnit;
}
