import { Service } from '@angular/core';

/** Passes messages from other pages to the quotes page, which shows them once, when it opens next. */
@Service()
export class QuotesService {
  /** There was no instant price: staff will work one out. */
  quoteShowInstantQuoteMessage = false;
  /** The request was split into several quotes. */
  quoteShowMixedServicesMessage = false;

  readMessages(): { readonly instantQuote: boolean; readonly mixedServices: boolean } {
    const messages = {
      instantQuote: this.quoteShowInstantQuoteMessage,
      mixedServices: this.quoteShowMixedServicesMessage,
    };
    this.quoteShowInstantQuoteMessage = false;
    this.quoteShowMixedServicesMessage = false;
    return messages;
  }
}
