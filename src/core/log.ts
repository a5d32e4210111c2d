import { asRecord } from "./errors";

/** Returns only the name, status and message, because the rest of a failure may hold a request or personal data. */
function describeFailure(failure: unknown): string {
  const record = asRecord(failure);
  if (!record) return String(failure);
  return [record.name, record.status, record.message].filter((part) => part !== undefined).join(" ");
}

export function logError(text: string, failure: unknown) {
  console.error(text, describeFailure(failure));
}

export function logWarning(text: string, failure: unknown) {
  console.warn(text, describeFailure(failure));
}
