import { asRecord } from "./errors";

/** Name, status and message say what went wrong; the rest of a failure may hold a request or personal data. */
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
