import { Injectable, Pipe, PipeTransform } from '@angular/core';

/** Adds two numbers, for instance to turn a position that begins at 0 into one that begins at 1. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'add' })
export class AddPipe implements PipeTransform {
  transform(value: number, summand: number): number {
    return value + summand;
  }
}
