/**
 * One key for one order: repeated after a lost reply it carries the same key, so that the server does not make,
 * and charge, it twice. A changed order gets another.
 */
export class OrderKey {
  private held: { identity: string; key: string } | null = null;

  constructor(private readonly prefix: string) {}

  of(order: unknown): string {
    const identity = JSON.stringify(order);
    if (this.held?.identity !== identity) {
      this.held = { identity, key: `${this.prefix}-${Date.now()}-${Math.random().toString(36).slice(2)}` };
    }
    return this.held.key;
  }

  /** The order was taken: the next one is new, even if it is the same. */
  drop() {
    this.held = null;
  }
}
