/** Remembers for a few seconds that something has been fetched, so that nobody asks for it again. */
export class JustNow {
  private since = -Infinity;

  get isTrue(): boolean {
    return performance.now() - this.since < 10_000;
  }

  begin(): void {
    this.since = performance.now();
  }
}
