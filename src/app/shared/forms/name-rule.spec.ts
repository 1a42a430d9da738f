/*
 * Runs fullNameRule on sample names: letters of other scripts pass, while one word, three words or
 * angle brackets fail.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { form } from '@angular/forms/signals';
import { fullNameRule } from './name-rule';

it.each([
  ["Anne O'Brien", true],
  ['Siân O’Neill-Jones', true],
  ['José García', true],
  ['李 小龙', true],
  ['Samuel Jr.', true],
  ['Dana', false],
  ['Mary Jane Watson', false],
  ['Dana <b>', false],
])('decides whether %s is a first and a last name', (name, valid) => {
  // form() needs an injection context, which a plain test lacks.
  const field = TestBed.runInInjectionContext(() => form(signal(name), fullNameRule));
  expect(field().valid()).toBe(valid);
});
