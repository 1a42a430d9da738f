import { Injectable, Pipe, PipeTransform } from '@angular/core';

/** Turns a position that is counted from 0 into one that people count from 1. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'add' })
export class AddPipe implements PipeTransform {
  transform(value: number, summand: number): number {
    return value + summand;
  }
}
