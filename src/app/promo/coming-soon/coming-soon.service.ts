import { Service } from '@angular/core';

/** Whether a visitor was sent to the coming-soon page because a quote can't be had where they are. */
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
