/*
 * Decides whether a failed finance request is tried again.
 */
import { isFinanceAccessError } from "./errors";

const MAX_RETRIES = 2;

/**
 * Counts 0 and 1 allow another try; 2 ends it.
 */
export function financeRetry(failureCount: number, error: unknown): boolean {
  return !isFinanceAccessError(error) && failureCount < MAX_RETRIES;
}
