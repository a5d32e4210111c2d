import { generateUuidV7 } from "@/domain/uuid";

/**
 * The key by which the service carries out a request once, however often it is sent. Another input gets another key;
 * a command that must never happen twice, whatever was changed since, gives `of` only what it is about.
 */
export class AttemptKey {
  private held: { input: string; key: string } | null = null;

  of(input: unknown): string {
    const written = JSON.stringify(input) ?? "";
    if (this.held?.input !== written) this.held = { input: written, key: generateUuidV7() };
    return this.held.key;
  }

  /** The request was carried out. Told its key, a late success leaves alone what has begun meanwhile. */
  done(key = this.held?.key) {
    if (this.held?.key === key) this.held = null;
  }
}
