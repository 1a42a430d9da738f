import type { Provider } from '@angular/core';
import { MAT_FORM_FIELD_DEFAULT_OPTIONS, MatFormFieldDefaultOptions } from '@angular/material/form-field';

const look: MatFormFieldDefaultOptions = { appearance: 'outline', subscriptSizing: 'dynamic' };

/** How all form fields look. The home page has none, so this comes with the other pages, and with the dialogs. */
export const formFieldLook: Provider = { provide: MAT_FORM_FIELD_DEFAULT_OPTIONS, useValue: look };
