import { asRecord } from "@/core/errors";
import { UNKNOWN_ERROR } from "../api-error";

/** Reads only messages: an `error` member holds a code here. */
export function parseApiError(failure: unknown): string {
  if (typeof failure === "string") return failure;
  const record = asRecord(failure);
  const texts = [record?.message, record?.value, asRecord(record?.value)?.message];
  return texts.find((text) => typeof text === "string") ?? UNKNOWN_ERROR;
}
