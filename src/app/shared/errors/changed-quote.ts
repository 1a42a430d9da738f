/** The messages for a customer whose list still shows a quote that has changed since. */
export const changedQuote = {
  appointment: {
    isGone: true,
    message:
      'This quote has already become an appointment. You can see, change and cancel it among your appointments.',
  },
  deleted: { isGone: true, message: 'This quote has already been deleted. Please request a new one.' },
  changed: { message: 'This quote has changed since you opened this page. Please check it and try again.' },
} as const;
