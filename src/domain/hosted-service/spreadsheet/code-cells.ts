/*
 * Reads cells that hold a choice, a code or a yes or no. The three parsers share one pattern: an
 * empty cell is a success with null, a recognised one gives its value, and anything else is
 * refused with a message that quotes the cell. Choices and yes-or-no words are compared through
 * matchKey on both sides, so spelling variants meet on the same key.
 */
import {
  type CellValue,
  faDigits,
  found,
  isEmptyCell,
  matchKey,
  normalizePersianText,
  type Parsed,
  quote,
  refused,
} from "@/domain/spreadsheet/cell-text";
import { toLatinDigits } from "@/domain/text/digits";

const YES_WORDS = ["بله", "آری", "اری", "دارد", "فعال", "true", "yes", "y", "1", "✓", "x"];
const NO_WORDS = ["خیر", "نه", "ندارد", "غیرفعال", "false", "no", "n", "0"];

export type EnumOption<Code extends string = string> = {
  value: Code;
  label: string;
  aliases: readonly string[];
};

export function enumOptions<Code extends string>(
  labels: Readonly<Record<Code, string>>,
  aliases: Partial<Record<Code, readonly string[]>> = {},
): EnumOption<Code>[] {
  return (Object.keys(labels) as Code[]).map((value) => ({
    value,
    label: labels[value],
    aliases: aliases[value] ?? [],
  }));
}

/** Returns the label without the note in brackets at its end. */
const shortLabel = (label: string) => label.replace(/[(（].*$/s, "").trim();

export function parseEnumByLabel<Code extends string>(
  cell: CellValue,
  options: readonly EnumOption<Code>[],
): Parsed<Code> {
  if (isEmptyCell(cell)) return found<Code>(null);
  const key = matchKey(String(cell));
  // The first option that fits wins, so an alias shared by two options leads to the earlier one.
  const match = options.find(({ value, label, aliases }) =>
    [value, label, shortLabel(label), ...aliases].some((name) => matchKey(name) === key),
  );
  if (match) return found(match.value);
  const labels = options.map(({ label }) => shortLabel(label)).join("، ");
  return refused(`مقدار ${quote(cell)} مجاز نیست؛ یکی از این‌ها را بنویسید: ${labels}.`);
}

/**
 * A `maxLength` of 0, the default, means no limit.
 */
type CodeRules = { digitsOnly?: boolean; maxLength?: number };

/** Returns the code as text, so that a code in a text cell keeps its leading zeros. */
export function asCode(
  cell: CellValue,
  { digitsOnly = false, maxLength = 0 }: CodeRules = {},
): Parsed<string> {
  if (isEmptyCell(cell)) return found<string>(null);
  // `Number.isInteger` is false for NaN and infinity as well, which matters because `BigInt` below
  // would throw on them and on fractions.
  if (typeof cell === "number" && (!Number.isInteger(cell) || cell < 0)) {
    return refused(`کد ${quote(cell)} معتبر نیست.`);
  }
  // `BigInt` writes out all digits, where `String(1e21)` would give "1e+21". In text, one leading
  // apostrophe goes first, then all spaces and zero-width non-joiners, so " ۰۱۲ ۳ " becomes
  // "0123".
  const code =
    typeof cell === "number"
      ? String(BigInt(cell))
      : toLatinDigits(normalizePersianText(String(cell)))
          .replace(/^'/, "")
          .replace(/[\s\u200c]/g, "");
  // A cell with nothing but an apostrophe ends up here and counts as empty.
  if (!code) return found<string>(null);
  if (digitsOnly && /\D/.test(code)) return refused(`کد ${quote(cell)} فقط باید عدد باشد.`);
  if (maxLength > 0 && code.length > maxLength) {
    return refused(`کد ${quote(cell)} بیش از ${faDigits(maxLength)} نویسه است.`);
  }
  return found(code);
}

export function parseBooleanCell(cell: CellValue): Parsed<boolean> {
  if (isEmptyCell(cell)) return found<boolean>(null);
  if (typeof cell === "boolean") return found(cell);
  // Numbers are matched as text, so 1 and 0 meet the entries "1" and "0" in the lists, while 2 is
  // refused.
  const key = matchKey(String(cell));
  if (YES_WORDS.some((word) => matchKey(word) === key)) return found(true);
  if (NO_WORDS.some((word) => matchKey(word) === key)) return found(false);
  return refused(`مقدار ${quote(cell)} را «بله» یا «خیر» بنویسید.`);
}
