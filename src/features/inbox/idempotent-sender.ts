import { AttemptKey } from "@/core/attempt-key";

/**
 * Returns a function that sends a request with an idempotency key. A retry with the same contents reuses the key, so
 * that the customer gets nothing twice. After a success, the next call uses a new key.
 */
export function createIdempotentSender() {
  const attempt = new AttemptKey();
  return async function sendOnce<T>(
    contents: unknown,
    send: (clientMessageId: string) => Promise<T>,
  ): Promise<T> {
    const id = attempt.of(contents);
    const reply = await send(id);
    attempt.done(id);
    return reply;
  };
}
