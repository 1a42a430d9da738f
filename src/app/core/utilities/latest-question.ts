/** Tells the newest of several overlapping questions from those that it has overtaken. */
export class LatestQuestion {
  private asked = 0;

  /** Begins a question, and answers how to find out whether it is still the newest. */
  ask(): () => boolean {
    const mine = ++this.asked;
    return () => mine === this.asked;
  }
}
