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

/** For date fields: dates are picked there, not typed, and read in full. */
export const providePickedDates = () => provideNativeDateAdapter(dateFormats);
