import { AttemptKey } from "@/core/attempt-key";

/**
 * Sends contents under an id of their own. Until they have gone out, the same contents keep their id, so that the
 * customer does not get them twice.
 */
export function createSteadySender() {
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
