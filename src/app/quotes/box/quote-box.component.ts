/*
 * Asks for a price for each quote it is given and shows one card per quote. A finished load of the
 * list clears the prices and asks again; a change of the ids alone asks again but keeps the known
 * prices on screen. The answers are kept by quote id and merged into copies of the quotes for the
 * cards. Booking and choosing a time send along the price the customer has seen. Their results go
 * back to the shared list, which holds the errors, drops booked quotes and reloads itself.
 */
import {
  booleanAttribute,
  Component,
  computed,
  DestroyRef,
  effect,
  inject,
  input,
  model,
  signal,
  untracked,
} from '@angular/core';
import { Router } from '@angular/router';
import { JOB_REQUEST_STATUS } from '../../core/constants/jobs';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { JobService } from '../../core/jobs/job.service';
import { SeenPrice, Visits } from '../../core/jobs/visits';
import { getServiceIds, JobRequest, startOf } from '../../core/records/job';
import type { Quote } from '../../core/records/quote';
import { reasonFor } from '../../core/requests/outcome';
import { replyOf } from '../../core/requests/reply-of';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { pageEvent } from '../../core/tracking/page-event';
import type { LoggedRequest } from '../../core/tracking/user-event';
import { UserService } from '../../core/user/user.service';
import { LatestQuestion } from '../../core/utilities/latest-question';
import { withPatience } from '../../platform/patience';
import { openPriceBreakdown } from '../../price/price-breakdown-dialog';
import { bookingRefusal } from '../../shared/errors/booking-refusals';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { openBooker, prepareBooker } from '../booker-dialog';
import { QuoteList } from '../list/quote-list';
import { missingDetail } from '../missing-detail';
import { QuoteChoices } from '../quote-choices';
import { QuoteCardComponent } from './quote-card.component';

const NO_SERVICES = {
  pricing: "Oops! Looks like you don't have any services selected. Please choose at least one service!",
  scheduling:
    "Oops! Looks like there aren't any services selected. Please select at least one service before booking!",
  booking: 'Oops! Looks like you unchecked every service. Please select at least one service before booking!',
};
/**
 * loadPrice recognises this error by identity, not by its text. Always hand over this very object,
 * because a copy would stay on the card after a retry.
 */
const NO_PRICE = {
  message: 'Uh oh! Our bad! We failed to pull a price for your service. Please refresh to try again!',
  appearsByItself: true,
};
const NOT_BOOKED = "Uh oh! We couldn't schedule your quote. Please try again!";

/**
 * Used both to ask for a price and to say later what a shown price was for, so the two
 * descriptions have the same form.
 */
const priceQuestion = (quote: JobRequest) => ({ jobRequestId: quote.id, serviceIds: getServiceIds(quote) });

/** Lists the quotes that have a price, the most recently changed first. Customers book or delete them here. */
@Component({
  selector: 'app-quote-box',
  imports: [QuoteCardComponent, VidadiSpinnerComponent],
  template: `
    @if (quotesLoaded()) {
      @for (quote of shownQuotes(); track quote.id) {
        <app-quote-card
          [quote]="quote"
          [isOwn]="quote.userId === user().id"
          [isTimeTaken]="isTimeTaken(quote)"
          [error]="list.errorOf(quote)"
          [isPricing]="prices()[quote.id] === undefined"
          (showPriceBreakdown)="showPriceBreakdown(quote)"
          (askForPrice)="loadPrice(quote)"
          (deleteQuote)="list.remove(quote)"
          (pickTime)="pickTime(quote)"
          (book)="book(quote)"
        />
      }
    } @else if (!noSpinner()) {
      <app-vidadi-spinner diameter="125" />
    }
  `,
  host: { class: 'stack', '[hidden]': 'quotesLoaded() && !quotes().length' },
})
export class QuoteBoxComponent {
  private readonly jobService = inject(JobService);
  private readonly visits = inject(Visits);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly choices = inject(QuoteChoices);
  private readonly modal = inject(VidadiModalService);
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly list = inject(QuoteList);
  protected readonly user = inject(UserService).user;

  readonly quotes = input.required<readonly JobRequest[]>();
  readonly noSpinner = input(false, { transform: booleanAttribute });
  /** True once the quotes are shown. Prices that take long appear on their cards later. */
  readonly quotesLoaded = model(false);

  /** The prices by the ids of their quotes. Null if there is no price, undefined while it is loading. */
  protected readonly prices = signal<Readonly<Record<number, Quote | null | undefined>>>({});
  /**
   * The dates are compared as strings, with the operands swapped to put the later one first:
   * '2030-01-02' comes before '2030-01-01', and a quote without a date goes last. The spread makes
   * copies, so the input's records stay untouched. A price of null becomes undefined here; the
   * template tells the two apart through prices itself.
   */
  protected readonly shownQuotes = computed(() =>
    this.quotes()
      .toSorted((one, other) => (other.updateDate ?? '').localeCompare(one.updateDate ?? ''))
      .map((quote): JobRequest => ({ ...quote, quote: this.prices()[quote.id] ?? undefined })),
  );

  private readonly question = new LatestQuestion();
  /**
   * Joined into a string so that equal ids compare as equal. Quotes 7 and 9 give "7,9", and a new
   * array with the same ids in the same order does not set off another round of price requests.
   */
  private readonly quoteIds = computed(() =>
    this.quotes()
      .map(({ id }) => id)
      .join(),
  );

  constructor() {
    prepareBooker();
    // Has to run before the effect below. For a quote without services loadPrice notes null at
    // once, and clearing the prices after that would leave its card loading for good.
    effect(() => {
      this.list.timesLoaded();
      untracked(() => this.prices.set({}));
    });
    // The two bare reads are what this effect depends on. loadPrices must stay untracked: it reads
    // the quotes and the list's errors before its first await, so any error set on a card would
    // otherwise start all requests again.
    effect(() => {
      this.list.timesLoaded();
      this.quoteIds();
      untracked(() => void this.loadPrices());
    });
  }

  protected isTimeTaken(quote: JobRequest): boolean {
    // The mark holds the start that was refused, not just a flag. It therefore lapses by itself
    // once the quote has another time. The first test keeps an unset mark from matching a quote
    // that has no time.
    const { ownTimeTaken } = this.choices.of(quote.id);
    return !!ownTimeTaken && ownTimeTaken === startOf(quote);
  }

  protected async showPriceBreakdown(jobRequest: JobRequest): Promise<void> {
    await openPriceBreakdown(this.modal, { jobRequest });
  }

  /** Lets the customer choose time, place and payment method, and book with them. */
  protected async pickTime({ quote: price, ...quote }: JobRequest): Promise<void> {
    this.list.setError(quote, null);
    if (!quote.services?.length) {
      this.log('SCHEDULE_QUOTE', 'error', null, '');
      return this.list.setError(quote, { message: NO_SERVICES.scheduling });
    }
    this.logJob('SCHEDULE_QUOTE', 'success', quote);
    const { total, tax } = price ?? {};
    // The dialog gets total and tax as fields of the request itself, both undefined if there is no
    // price. On 'gone' only this quote is dropped; another truthy result reloads the whole list,
    // which also clears the prices. A falsy result changes nothing.
    const change = await openBooker(this.modal, { ...quote, total, tax }, this.shownPrice(quote));
    if (change === 'gone') this.list.drop(quote);
    else if (change) await this.list.load();
  }

  /** Books a quote that already has a time. */
  protected async book({ quote: _, ...quote }: JobRequest): Promise<void> {
    // The flag belongs to the list, which also sets it while deleting, so a booking can't start
    // during a deletion or another booking.
    if (this.list.busy()) return;
    this.list.setError(quote, null);
    if (!quote.services?.length) {
      this.logJob('BOOK_QUOTE', 'error', quote);
      return this.list.setError(quote, { message: NO_SERVICES.booking });
    }
    const body = { jobRequest: quote };
    this.list.busy.set(true);
    const outcome = await this.visits.book(quote, {}, this.shownPrice(quote));
    this.list.busy.set(false);

    // A request that went through is not yet a booking. Only the status NEW counts; with any other
    // status, missingDetail looks up what the customer still has to provide.
    const isBooked = outcome.is === 'done' && outcome.answer.jobRequestStatus === JOB_REQUEST_STATUS.NEW;
    this.log('BOOK_QUOTE', isBooked ? 'success' : 'error', this.jobService.updateJobRequest, body);
    // Comes after the tracking, so the result is recorded even if the customer has left. Without
    // this line, a late answer would pull them from another page to the appointments.
    if (this.destroyRef.destroyed) return;
    if (isBooked) return void (await this.router.navigateByUrl('/appointments'));
    if (outcome.is === 'outdated') return this.list.catchUp(quote, outcome.now);
    if (outcome.is === 'done') return this.list.setError(quote, { message: missingDetail(outcome.answer) });
    const refusal = bookingRefusal(outcome);
    // If the refusal names a step, the card offers the dialog from now on, where the customer can choose everything
    // again.
    const time = startOf(quote);
    // Storing the quote's present start as ownTimeTaken makes isTimeTaken true. If the quote
    // starts at 9:00 and is refused, the card hides 9:00 until the quote has another start.
    if (refusal?.step) this.choices.store(quote.id, { takenTime: time, ownTimeTaken: time });
    // The most specific text wins: the refusal's wording for the card, then the refusal itself,
    // then the general reason with NOT_BOOKED as its fallback.
    this.list.setError(quote, refusal?.onCard ?? refusal ?? reasonFor(outcome, { message: NOT_BOOKED }));
  }

  private shownPrice(quote: JobRequest): SeenPrice | undefined {
    // Null and undefined both end as undefined here: without a price on the card, there is none to
    // hold the booking to.
    const price = this.prices()[quote.id];
    return price ? { of: priceQuestion(quote), quote: price } : undefined;
  }

  private async loadPrices(): Promise<void> {
    // Each round makes the earlier ones outdated. Their late answers are then ignored, and they
    // can't mark the quotes as loaded.
    const isLatest = this.question.ask();
    await withPatience(Promise.all(this.quotes().map((quote) => this.loadPrice(quote, isLatest))));
    if (isLatest()) this.quotesLoaded.set(true);
  }

  /**
   * The default for isLatest serves the card's own request for a price, which belongs to no round,
   * so its answer always counts.
   */
  protected async loadPrice(quote: JobRequest, isLatest = () => true): Promise<void> {
    // A price that is known already stays until there is a new one.
    const note = (price?: Quote | null) =>
      this.prices.update((prices) => ({ ...prices, [quote.id]: price ?? (prices[quote.id] || price) }));
    // Without an argument, note keeps a known price but turns null back into undefined, so a
    // failed card shows as loading again. With null, it also keeps a known price and otherwise
    // records that there is none. With a quote, it replaces what was there.
    note();
    // Clears only the error about the price. One from a booking or deletion stays until it is
    // dealt with.
    if (this.list.errorOf(quote) === NO_PRICE) this.list.setError(quote, null);
    const body = priceQuestion(quote);
    if (body.serviceIds.length === 0) {
      note(null);
      // Shows the cards right away, so that this error doesn't wait for the prices of the other
      // quotes.
      this.quotesLoaded.set(true);
      this.log('GET_QUOTE', 'error', null, '');
      return this.list.setError(quote, { message: NO_SERVICES.pricing, appearsByItself: true });
    }
    const price = await replyOf(this.jobService.getQuote(body));
    if (price.responseCode !== RESPONSE_CODE.SUCCESS)
      this.log('GET_QUOTE', 'error', this.jobService.getQuote, body);
    // Stands after the tracking, so failures of outdated rounds are still recorded, but before
    // anything that changes the cards.
    if (!isLatest()) return;
    if (price.responseCode === RESPONSE_CODE.SUCCESS) {
      note(price as Quote);
    } else {
      note(null);
      this.quotesLoaded.set(true);
      this.list.setError(quote, NO_PRICE);
    }
  }

  private log(
    action: 'GET_QUOTE' | 'SCHEDULE_QUOTE' | 'BOOK_QUOTE',
    outcome: 'success' | 'error',
    request: LoggedRequest | null,
    endpointParams: object | '',
  ): void {
    this.eventTrackingService.trackEvent(
      pageEvent(USER_EVENT_TYPE[action], 'quotes', outcome, request, endpointParams),
    );
  }

  private logJob(
    action: 'SCHEDULE_QUOTE' | 'BOOK_QUOTE',
    outcome: 'success' | 'error',
    job: JobRequest,
  ): void {
    // Sends the whole job under internal and names no request, unlike log, which records the
    // request and its parameters.
    this.eventTrackingService.trackEvent({
      ...pageEvent(USER_EVENT_TYPE[action], 'quotes', outcome, null, ''),
      internal: { job },
    });
  }
}
