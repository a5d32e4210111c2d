import { within } from "./within";

const PATIENCE_MS = 10_000;

/**
 * Waits for refetches after a change, but never throws and stops waiting after ten seconds, so that a saved change does
 * not look unsaved because a list fails to load or loads slowly.
 */
export async function refreshed(refreshes: readonly Promise<unknown>[]): Promise<void> {
  await within<unknown>(PATIENCE_MS, Promise.allSettled(refreshes), () => {});
}
