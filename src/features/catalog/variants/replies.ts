/*
 * Turns API results into payloads, or throws an `ApiError` worded by the `Wording` that the caller
 * passes. Reads go through `payloadOf` or `listOf`, writes through the stricter `envelopeOf`, and
 * the three build their errors with `refused`.
 */
import { asRecord, getUserFacingErrorMessage } from "@/core/errors";
import type { ApiResult } from "@/core/http/api";
import { ApiError } from "@/core/http/read-payload";

/** Who words a refusal: for attributes the server, for presets the app. */
export type Wording = (result: ApiResult<unknown>, fallback: string) => string;

/**
 * Ignores `result.error`, so a failure without a message in its data gets the fallback.
 */
export const ownWords: Wording = (result, fallback) => messageOf(result) ?? fallback;

export const serverWords: Wording = (result, fallback) =>
  result.error ? getUserFacingErrorMessage(result.error, fallback) : (messageOf(result) ?? fallback);

const messageOf = ({ data }: ApiResult<unknown>) => {
  const message = asRecord(data)?.message;
  return typeof message === "string" && message ? message : undefined;
};

/** The payload of a read. Some replies are the payload itself. */
export function payloadOf(result: ApiResult<unknown>, words: Wording, fallback: string): unknown {
  const reply = asRecord(result.data);
  if (!reply || reply.success === false) throw refused(result, words, fallback);
  // Only a missing payload means that the reply is the payload; a null payload is returned as
  // null.
  return reply.payload === undefined ? reply : reply.payload;
}

export function listOf<Row>(result: ApiResult<unknown>, words: Wording, fallback: string): Row[] {
  const list = payloadOf(result, words, fallback);
  if (!Array.isArray(list)) throw refused(result, words, fallback);
  // Only the array is checked, not its rows.
  return list as Row[];
}

export type Envelope<Payload> = { payload: Payload; message?: unknown };

/** The whole reply of a write; only an explicit success counts. */
export function envelopeOf<Payload>(
  result: ApiResult<unknown>,
  words: Wording,
  fallback: string,
): Envelope<Payload> {
  const reply = asRecord(result.data);
  // A reply without `success` passes `payloadOf` but is refused here.
  if (reply?.success !== true) throw refused(result, words, fallback);
  return reply as Envelope<Payload>;
}

/**
 * Returns the error so that callers throw it themselves, which lets TypeScript narrow the types
 * after their checks.
 */
export function refused(result: ApiResult<unknown>, words: Wording, fallback: string): ApiError {
  return new ApiError(words(result, fallback), result.status, result.error?.value ?? result.data);
}
