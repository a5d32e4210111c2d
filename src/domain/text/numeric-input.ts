import { convertEnglishToPersian, toLatinDigits } from "./digits";
import { plainCode } from "./pasted";

export type MoneyTextProblem = "invalid" | "decimals" | "whole";

export interface MoneyDraft {
  problem?: MoneyTextProblem;
  draft: string;
  value: number;
}

const DECIMAL_SEPARATOR = "\u066b";
const THOUSANDS_SEPARATOR = "\u066c";

/** Reduces a typed number to Latin digits and, in decimal mode, at most one decimal point. */
export function sanitizeNumericInput(
  text: string,
  mode: "integer" | "decimal" = "integer",
  maxDecimals?: number,
): string {
  if (mode === "integer") return toLatinDigits(text).replace(/[^0-9]/g, "");

  const kept = toLatinDigits(text)
    .replaceAll(DECIMAL_SEPARATOR, ".")
    .replace(/[^0-9.]/g, "");
  const point = kept.indexOf(".");
  if (point < 0) return kept;
  const fraction = kept.slice(point + 1).replaceAll(".", "");
  return `${kept.slice(0, point)}.${fraction.slice(0, maxDecimals)}`;
}

/** Formats a draft with Persian digits and thousands separators. Keeps a trailing decimal point that was just typed. */
export function formatNumericDraft(draft: string): string {
  if (draft === "") return "";
  const [whole = "", fraction] = draft.split(".");
  const grouped = (fraction === undefined ? whole : whole || "0").replace(
    /\B(?=(\d{3})+$)/g,
    THOUSANDS_SEPARATOR,
  );
  return convertEnglishToPersian(
    fraction === undefined ? grouped : `${grouped}${DECIMAL_SEPARATOR}${fraction}`,
  );
}

/**
 * Replaces a decimal comma with a point. A single comma before the last one or two digits counts as a decimal comma, so
 * "1,500" stays unchanged.
 */
export function normalizeDecimalComma(text: string): string {
  const latin = toLatinDigits(text);
  if (/[.\u066b]/.test(latin)) return text;
  const match = /^([^,\u060c]*)[,\u060c]([0-9]{1,2})$/.exec(latin.trim());
  return match ? `${match[1]}.${match[2]}` : text;
}

/**
 * Parses a typed quantity. A comma or slash is the decimal separator, but a comma before three or more digits separates
 * thousands, unless the number begins with 0: "1,500" is 1500, and "0,500" is 0.5. `text` is what the input shows,
 * including a comma that may still become a thousands separator.
 */
export function parseQuantityDraft(typed: string, maxDecimals?: number): { draft: string; text: string } {
  const latin = toLatinDigits(typed).replace(/[^0-9.,/\u060c\u066b]/g, "");
  const isPlain = /[.\u066b]|^[1-9][0-9]*([,\u060c][0-9]{3})*[,\u060c][0-9]{3,}$/.test(latin);
  const draft = sanitizeNumericInput(
    isPlain ? latin : latin.replace(/[,/\u060c]/, "."),
    "decimal",
    maxDecimals,
  );
  return { draft, text: /^[1-9][0-9]*[,\u060c][0-9]{0,2}$/.test(latin) ? latin : draft };
}

/** Parses a typed amount strictly: for text that is not clearly a number it returns a `problem`, never a guess. */
export function parseMoneyDraft(text: string | null | undefined, maxDecimals: number): MoneyDraft {
  const trimmed = plainCode(text ?? "");
  if (trimmed === "") return { draft: "", value: 0 };
  const invalid: MoneyDraft = { problem: "invalid", draft: trimmed, value: 0 };

  const match = /^([0-9,\u066c\u060c\s]*)(?:[.\u066b]([0-9]*))?$/.exec(normalizeDecimalComma(trimmed));
  if (!match) return invalid;
  const groups = (match[1] ?? "").split(/[,\u066c\u060c\s]/);
  const fraction = match[2];
  if (groups.length > 1 && !groups.every((group, i) => isThousandsGroup(group, i === 0))) return invalid;

  const whole = groups.join("") || "0";
  const draft = fraction === undefined ? whole : `${whole}.${fraction}`;
  const problem = fraction === undefined ? undefined : decimalsProblem(fraction, maxDecimals);
  if (problem) return { problem, draft, value: 0 };

  const value = Number(draft);
  return Number.isFinite(value) ? { draft, value } : invalid;
}

export function moneyTextProblem(
  text: string | null | undefined,
  maxDecimals: number,
): MoneyTextProblem | undefined {
  return parseMoneyDraft(text, maxDecimals).problem;
}

function isThousandsGroup(group: string, first: boolean): boolean {
  return first ? group.length >= 1 && group.length <= 3 : group.length === 3;
}

function decimalsProblem(fraction: string, maxDecimals: number): MoneyTextProblem | undefined {
  const significant = fraction.replace(/0+$/, "");
  // "250.000" may mean 250 thousand, and in "250." the decimals are missing.
  const isUnclear = fraction === "" || fraction === "000";
  if (maxDecimals <= 0) return isUnclear || significant !== "" ? "whole" : undefined;
  return significant.length > maxDecimals ? "decimals" : undefined;
}
