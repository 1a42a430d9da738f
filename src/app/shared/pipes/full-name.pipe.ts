/*
 * Joins first and last name with a space. A missing part leaves no stray space, and no person
 * gives an empty text.
 */
import { Injectable, Pipe, PipeTransform } from '@angular/core';
import { isNotEmpty } from '../../core/utilities/emptiness';

interface Person {
  readonly firstName?: string;
  readonly lastName?: string;
}

export function fullName(person: Person | null | undefined): string {
  return [person?.firstName, person?.lastName].filter(isNotEmpty).join(' ');
}

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'fullName' })
export class FullNamePipe implements PipeTransform {
  readonly transform = fullName;
}
