import { Service } from '@angular/core';

/** What other pages want the quotes page to say when it opens next, and only then. */
@Service()
export class QuotesService {
  /** There was no price at once: staff will find one. */
  quoteShowInstantQuoteMessage = false;
  /** What was asked for has become several quotes. */
  quoteShowMixedServicesMessage = false;

  takeMessages(): { readonly instantQuote: boolean; readonly mixedServices: boolean } {
    const messages = {
      instantQuote: this.quoteShowInstantQuoteMessage,
      mixedServices: this.quoteShowMixedServicesMessage,
    };
    this.quoteShowInstantQuoteMessage = false;
    this.quoteShowMixedServicesMessage = false;
    return messages;
  }
}
