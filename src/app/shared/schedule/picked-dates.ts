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

/** For date fields in which dates can only be picked, and not typed. They show the date in full. */
export const providePickedDates = () => provideNativeDateAdapter(dateFormats);
