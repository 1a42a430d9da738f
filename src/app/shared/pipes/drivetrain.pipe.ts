/*
 * Looks up the label of a numeric code in the drivetrain list. A code without an entry gives an
 * empty text.
 */
import { Injectable, Pipe, PipeTransform } from '@angular/core';
import { SELECT_LISTS } from '../../core/constants/select-lists';

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'drivetrain' })
export class DrivetrainPipe implements PipeTransform {
  transform(code: number | null | undefined): string {
    return SELECT_LISTS.drivetrainList.find(({ value }) => value === code)?.label ?? '';
  }
}
