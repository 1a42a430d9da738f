/** Tells whether a question has been overtaken by a newer one while its answer was awaited. */
export class LatestQuestion {
  private asked = 0;

  /** Begins a question. The returned function tells whether it is still the newest. */
  ask(): () => boolean {
    const mine = ++this.asked;
    return () => mine === this.asked;
  }
}
