import { MatDateFormats, provideNativeDateAdapter } from '@angular/material/core';

const longDate = { year: 'numeric', month: 'long', day: 'numeric' } as const;
const dateFormats: MatDateFormats = {
  parse: { dateInput: null },
  display: {
    dateInput: longDate,
    dateA11yLabel: longDate,
    monthYearLabel: { year: 'numeric', month: 'short' },
    monthYearA11yLabel: { year: 'numeric', month: 'long' },
  },
};

/** Makes date fields show the date in full. Users can only pick dates there, and not type them. */
export const providePickedDates = () => provideNativeDateAdapter(dateFormats);
