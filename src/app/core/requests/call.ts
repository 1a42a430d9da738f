import { map, Observable } from 'rxjs';

// The time limits of requests, in milliseconds

/** After this time, the page reports that no answer has come. */
export const REQUEST_TIMEOUT = 30_000;
/**
 * The limit for requests that must never be carried out twice (a payment that is cut off may be half done), and for
 * those that take the backend longer.
 */
export const LONGEST_REQUEST = 120_000;

/**
 * One request to the backend. It is sent to whoever subscribes, and gives up after its usual time. `within` sends it
 * with another limit. `pipe` returns an ordinary observable, which can't be given a limit any more: it may consist of
 * several requests.
 */
export class Call<Reply> extends Observable<Reply> {
  constructor(readonly within: (limit: number) => Observable<Reply>) {
    super((subscriber) => within(REQUEST_TIMEOUT).subscribe(subscriber));
  }

  /** The same request, whose reply is read in another way. */
  map<Other>(read: (reply: Reply) => Other): Call<Other> {
    return new Call((limit) => this.within(limit).pipe(map(read)));
  }
}
