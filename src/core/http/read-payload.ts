import { asRecord, getUserFacingErrorMessage } from "../errors";
import type { ApiResult } from "./api";

/** A request that the server refused or that never reached it. The message is for the user. */
export class ApiError extends Error {
  readonly status: number;
  /** The server's code text, when it gave one. */
  readonly code: string | undefined;
  /** What the server answered, or the transport failure. */
  readonly reply: unknown;

  constructor(message: string, status: number, reply: unknown) {
    super(message);
    this.name = "ApiError";
    this.status = status;
    this.reply = reply;
    const { error, code } = asRecord(reply) ?? {};
    this.code = [error, code].find((text) => typeof text === "string" && text !== "") as string | undefined;
  }
}

/** The reply's payload. A refusal, also one under status 200, and a reply without a payload are thrown. */
export function readPayload(result: ApiResult<unknown>, fallback: string): unknown {
  const reply = failIfRefused(result, fallback);
  if (reply?.payload === undefined) throw refusal(result, fallback);
  return reply.payload;
}

/** For writes whose reply may be empty: throws what was refused, and gives back the reply with its `message`. */
export function failIfRefused(
  result: ApiResult<unknown>,
  fallback: string,
): Record<string, unknown> | undefined {
  const reply = asRecord(result.data);
  // Text in place of a record is a page of some gateway, or a reply that was cut short.
  const unreadable = !reply && Boolean(result.data);
  if (result.error || unreadable || reply?.success === false) throw refusal(result, fallback);
  return reply;
}

function refusal(result: ApiResult<unknown>, fallback: string): ApiError {
  const value = result.error ? result.error.value : result.data;
  return new ApiError(getUserFacingErrorMessage(value, fallback), result.status, value);
}
