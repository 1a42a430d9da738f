import { Service } from '@angular/core';

/** Remembers whether a visitor was sent to the coming-soon page because there are no quotes for their city. */
@Service()
export class ComingSoonService {
  private quoteFlowRedirect = false;

  getQuoteFlowRedirect(): boolean {
    return this.quoteFlowRedirect;
  }

  setQuoteFlowRedirect(value: boolean): void {
    this.quoteFlowRedirect = value;
  }
}
