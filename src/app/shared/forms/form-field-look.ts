import type { Provider } from '@angular/core';
import { MAT_FORM_FIELD_DEFAULT_OPTIONS, MatFormFieldDefaultOptions } from '@angular/material/form-field';

const look: MatFormFieldDefaultOptions = { appearance: 'outline', subscriptSizing: 'dynamic' };

/** The look of all form fields. It loads with the pages and dialogs that have such fields, and not with the home page. */
export const formFieldLook: Provider = { provide: MAT_FORM_FIELD_DEFAULT_OPTIONS, useValue: look };
