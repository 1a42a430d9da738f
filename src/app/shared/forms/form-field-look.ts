import type { Provider } from '@angular/core';
import { MAT_FORM_FIELD_DEFAULT_OPTIONS, MatFormFieldDefaultOptions } from '@angular/material/form-field';

const look: MatFormFieldDefaultOptions = { appearance: 'outline', subscriptSizing: 'dynamic' };

/** The look of all form fields. It is loaded with the pages and dialogs that have some, and not with the home page. */
export const formFieldLook: Provider = { provide: MAT_FORM_FIELD_DEFAULT_OPTIONS, useValue: look };
