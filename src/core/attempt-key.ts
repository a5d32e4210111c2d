import { generateUuidV7 } from "@/domain/uuid";

/**
 * An idempotency key: the service carries out the request once, however often it is sent. Changed input gets a new key.
 * For a command that must never run twice, even with changed input, pass `of` only its subject, such as the order's id.
 */
export class AttemptKey {
  private held: { input: string; key: string } | null = null;

  of(input: unknown): string {
    const written = JSON.stringify(input) ?? "";
    if (this.held?.input !== written) this.held = { input: written, key: generateUuidV7() };
    return this.held.key;
  }

  /**
   * Call after a success, so that the next request gets a new key. Pass the `key` that was sent: a late success then
   * does not reset the key of a newer request.
   */
  done(key = this.held?.key) {
    if (this.held?.key === key) this.held = null;
  }
}
