import { MoneyError, type MoneyErrorCode } from "../money/money-error";

/** A field of a document whose value differs from the expected one. */
export type Mismatch = { path: string; expected: unknown; actual: unknown };

export type Verification = {
  ok: boolean;
  /** How the amounts were recalculated: by the pricing engine, or as shares of a return's original invoice. */
  checked: "ENGINE" | "PRORATION";
  mismatches: Mismatch[];
  /** The error code if the amounts could not be recalculated. */
  error?: MoneyErrorCode;
};

export function verify(
  checked: Verification["checked"],
  compare: (mismatches: Mismatch[]) => void,
): Verification {
  const mismatches: Mismatch[] = [];
  try {
    compare(mismatches);
  } catch (error) {
    if (!(error instanceof MoneyError)) throw error;
    return { ok: false, checked, mismatches, error: error.code };
  }
  return { ok: mismatches.length === 0, checked, mismatches };
}

const ENOUGH = 20;

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === "object" && value !== null && !Array.isArray(value);

/** Adds the differences between two JSON values to `mismatches`, until the list is long enough to show the problem. */
export function diffJSON(expected: unknown, actual: unknown, path: string, mismatches: Mismatch[]): void {
  if (expected === actual || mismatches.length >= ENOUGH) return;
  if (Array.isArray(expected) && Array.isArray(actual)) {
    if (expected.length !== actual.length) {
      mismatches.push({ path: `${path}.length`, expected: expected.length, actual: actual.length });
      return;
    }
    for (const [index, element] of expected.entries()) {
      diffJSON(element, actual[index], `${path}[${index}]`, mismatches);
    }
    return;
  }
  if (isRecord(expected) && isRecord(actual)) {
    for (const name of new Set([...Object.keys(expected), ...Object.keys(actual)])) {
      diffJSON(expected[name], actual[name], path ? `${path}.${name}` : name, mismatches);
    }
    return;
  }
  mismatches.push({ path, expected, actual });
}
