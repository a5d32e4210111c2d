import { asRecord } from "@/core/errors";

const UNKNOWN_ERROR = "خطای نامشخص";

/** The one sentence that a failed request has for the user. */
export function parseApiError(failure: unknown): string {
  if (failure instanceof Error) return failure.message;
  const record = asRecord(failure);
  const texts = [failure, record?.message, record?.value, asRecord(record?.value)?.message];
  return texts.find((text) => typeof text === "string") ?? UNKNOWN_ERROR;
}

export function refusalMessage(body: unknown): string | null {
  const reply = asRecord(body);
  if (reply?.success !== false) return null;
  return typeof reply.message === "string" && reply.message ? reply.message : UNKNOWN_ERROR;
}

/** Some replies are the payload itself. */
export function extractPayload(body: unknown): unknown {
  const reply = asRecord(body);
  return (reply && "payload" in reply ? reply.payload : body) ?? null;
}
