/** Finds out whether a newer question was asked before the answer to an earlier one has arrived. */
export class LatestQuestion {
  private asked = 0;

  /** Begins a question. Returns a function that says whether it is still the newest. */
  ask(): () => boolean {
    const mine = ++this.asked;
    return () => mine === this.asked;
  }
}
