import { of, throwError } from 'rxjs';
import { Call } from './call';

/** A request that gets this reply. */
export const answered = <Reply>(reply: Reply) => new Call(() => of(reply));

export const refused = (failure: unknown) => new Call<never>(() => throwError(() => failure));
