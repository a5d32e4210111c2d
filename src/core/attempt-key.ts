import { generateUuidV7 } from "@/domain/uuid";

/**
 * The idempotency key of a request: the service carries out requests with the same key only once. `of` returns the same
 * key for a retry, and a new one if the input has changed. For a command that must not run twice even with changed
 * input, pass only an id, such as the order's.
 */
export class AttemptKey {
  private held: { input: string; key: string } | null = null;

  of(input: unknown): string {
    const written = JSON.stringify(input) ?? "";
    if (this.held?.input !== written) this.held = { input: written, key: generateUuidV7() };
    return this.held.key;
  }

  /**
   * Call after a success, so that the next request gets a new key. Pass the `key` that was sent, so that a late success
   * does not reset the key of a newer request.
   */
  done(key = this.held?.key) {
    if (this.held?.key === key) this.held = null;
  }
}
