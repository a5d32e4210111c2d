import { toLatinDigits } from "../text/digits";
import { writtenProofTime } from "./proof-time";

export type RefundProofInput = {
  kind: string;
  reference: string;
  happenedAt: string;
  outcome: string;
  unknownEventId?: string;
  amountRial?: string;
};

export type RefundProof =
  | {
      kind: "VERIFY";
      unknownEventId: string;
      outcome: "CONFIRMED" | "NOT_EXECUTED";
      reference: string;
      happenedAt: string;
    }
  | {
      kind: "EVIDENCE";
      amountRial: string;
      outcome: "CONFIRMED" | "UNKNOWN";
      reference: string;
      happenedAt: string;
    };

const invalid = () => new Error("BANK_TERMINAL_INVALID_REFUND_PROOF");

/** Whether the text has at least `length` digits in a row, which single spaces or hyphens may separate. */
export const hasDigitRun = (text: string, length: number) =>
  new RegExp(`(\\d[ -]?){${length - 1}}\\d`).test(toLatinDigits(text));

/** Throws if the text may contain a card number: proofs are stored, and other people read them. */
export function assertNoCardData(text: string) {
  if (hasDigitRun(text, 13)) throw invalid();
}

const timestampPattern = /^(\d{4}-\d{2}-\d{2})T([01]\d|2[0-3]):[0-5]\d:[0-5]\d(\.\d+)?(Z|[+-]\d{2}:\d{2})$/;

export function validTerminalProofTimestamp(text: string) {
  const day = timestampPattern.exec(text)?.[1];
  if (!day || Number.isNaN(Date.parse(text))) return false;
  // Date rolls a 30 February over into March.
  const calendarDay = new Date(`${day}T00:00:00Z`);
  return !Number.isNaN(calendarDay.getTime()) && calendarDay.toISOString().startsWith(day);
}

/** Returns the proof to store and send. Proofs are compared as JSON, so the fields always have the same order. */
export function normalizeRefundProof(input: RefundProofInput): RefundProof {
  const reference = input.reference.trim();
  assertNoCardData(reference);
  const happenedAt = writtenProofTime(input.happenedAt);
  if (!reference || reference.length > 240 || !validTerminalProofTimestamp(happenedAt)) throw invalid();

  const { outcome } = input;
  if (input.kind === "EVIDENCE") {
    const amountRial = toLatinDigits(input.amountRial ?? "");
    const isAmount = /^[1-9]\d{0,15}$/.test(amountRial) && Number.isSafeInteger(Number(amountRial));
    if (!isAmount || (outcome !== "CONFIRMED" && outcome !== "UNKNOWN")) throw invalid();
    return { kind: "EVIDENCE", amountRial, outcome, reference, happenedAt };
  }
  const unknownEventId = input.unknownEventId ?? "";
  const isEventId = /^[A-Za-z0-9:_-]{1,128}$/.test(unknownEventId);
  if (!isEventId || (outcome !== "CONFIRMED" && outcome !== "NOT_EXECUTED")) throw invalid();
  return { kind: "VERIFY", unknownEventId, outcome, reference, happenedAt };
}
