/** The messages for a customer whose page still shows an appointment that has changed since. */
export const changedAppointment = {
  deleted: { message: 'This appointment was already cancelled.' },
  begun: { message: "This appointment has already begun, so it can't be cancelled here any more." },
  changed: {
    message: 'This appointment has changed since you opened this page. Please check it and try again.',
  },
} as const;
