import { within } from "./within";

const PATIENCE_MS = 10_000;

/**
 * Waits for fresh data after a change, but never fails and not for ever: what the server has recorded must not look
 * unfinished because a list is slow.
 */
export async function refreshed(refreshes: readonly Promise<unknown>[]): Promise<void> {
  await within<unknown>(PATIENCE_MS, Promise.allSettled(refreshes), () => {});
}
