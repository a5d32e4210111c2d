/*
 * Sends a request to the shop-start endpoints and gives the payload as read by the caller's
 * reader. Network failures are turned into a result too, so that `readReply` handles them together
 * with the server's replies.
 */
import { asResult, noReply } from "@/core/http/api";
import { authorizedFetch } from "@/core/http/authorized-fetch";
import { readReply } from "@/core/http/reply";
import { API_URL } from "@/core/http/server-address";
import type { Read } from "@/core/http/shape";

export const HANDOFF_INVALID_CODE = "HANDOFF_INVALID";

/** Gives null for what is not whole. */
export type Reader<T> = (payload: unknown) => T | null;

/**
 * Adapts a reader that reports failure with null to one that throws. Just null is refused; other
 * falsy values, such as 0 or false, pass.
 */
export const whole =
  <T>(reader: Reader<T>): Read<T> =>
  (payload) => {
    const value = reader(payload);
    if (value === null) throw new TypeError("The record is not whole");
    return value;
  };

export async function shopStartRequest<T>(
  path: string,
  reader: Reader<T>,
  fallback: string,
  { method = "GET", body, signal }: { method?: "GET" | "POST"; body?: object; signal?: AbortSignal } = {},
): Promise<T> {
  // The failure handler is the second argument of `then`, so it sees rejections of the fetch but
  // not errors thrown by `asResult`.
  const result = await authorizedFetch(`${API_URL}/v0/shop-start${path}`, {
    method,
    signal,
    headers: { Accept: "application/json", ...(body && { "Content-Type": "application/json" }) },
    ...(body && { body: JSON.stringify(body) }),
  }).then(asResult, (failure) => {
    // A cancelled request rejects with its original failure, so the caller can tell it from a lost
    // connection.
    if (signal?.aborted) throw failure;
    return noReply(failure);
  });
  return readReply(result, fallback, whole(reader)).payload;
}
