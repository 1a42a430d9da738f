import { pattern, SchemaPath } from '@angular/forms/signals';

// The text before the "@" is in quotes, or consists of parts with dots between them. After it comes a host name, or an
// address in square brackets.
const EMAIL =
  /^(?:[^<>()[\]\\.,;:\s@"]+(?:\.[^<>()[\]\\.,;:\s@"]+)*|".+")@(?:\[(?:\d{1,3}\.){3}\d{1,3}\]|(?:[a-z\d-]+\.)+[a-z]{2,})$/i;

export function emailRule(path: SchemaPath<string>): void {
  pattern(path, EMAIL);
}
