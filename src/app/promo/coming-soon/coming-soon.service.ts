import { Service } from '@angular/core';

/** Lets a page say that it sends a visitor to the coming-soon page for want of quotes. At present, none does. */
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
