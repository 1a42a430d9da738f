import { pattern, SchemaPath } from '@angular/forms/signals';

// A dot-joined or quoted local part, and a host name or an address in square brackets.
const EMAIL =
  /^(?:[^<>()[\]\\.,;:\s@"]+(?:\.[^<>()[\]\\.,;:\s@"]+)*|".+")@(?:\[(?:\d{1,3}\.){3}\d{1,3}\]|(?:[a-z\d-]+\.)+[a-z]{2,})$/i;

export function emailRule(path: SchemaPath<string>): void {
  pattern(path, EMAIL);
}
