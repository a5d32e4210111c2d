/*
 * Describes the documents that open and close a cash shift, and works out how much cash a shift
 * should hold. A close document is first checked field by field as a strict record, and
 * checkShiftClose then applies the rules that link its fields. The cash calculation is separate
 * from the schemas: it takes bigint amounts and a list of signed rows, and its expectedCash can be
 * handed to shiftCloseDifference together with the counted cash.
 */
import { z } from "zod";
import { shiftCloseKindSchema } from "@/domain/documents/enums";
import {
  amountValue,
  businessDate,
  contractIssue,
  currencyCodeValue,
  instant,
  intId,
  orNull,
  text,
  uuidRef,
  uuidV7Id,
  whenValid,
} from "@/domain/documents/wire";
import { type Amount, amount } from "@/domain/money/amount";
import { currencyCode } from "@/domain/money/currency";

export const shiftOpenSchema = z.strictObject({
  documentType: z.literal("SHIFT_OPEN"),
  id: uuidV7Id,
  branchId: intId,
  tillId: intId,
  cashierId: intId,
  openedAt: instant,
  businessDate,
  currency: currencyCodeValue,
  openingCount: orNull(amountValue),
});

/**
 * Kept apart from the refined schema because ShiftClose is derived from it. Deriving that type
 * from shiftCloseSchema would make it depend on itself through the parameter of checkShiftClose.
 */
const shiftCloseRecord = z.strictObject({
  documentType: z.literal("SHIFT_CLOSE"),
  id: uuidV7Id,
  shiftId: uuidRef,
  tillId: intId,
  closedAt: instant,
  businessDate,
  closeKind: shiftCloseKindSchema,
  closedById: intId,
  currency: currencyCodeValue,
  countedCash: orNull(amountValue),
  expectedCash: orNull(amountValue),
  reason: orNull(text(500)),
});

/**
 * checkShiftClose is declared further down; this works because function declarations are hoisted.
 * As a const arrow function it would not be initialised yet when this line runs.
 */
export const shiftCloseSchema = shiftCloseRecord.superRefine(checkShiftClose, whenValid);

export type ShiftOpen = z.output<typeof shiftOpenSchema>;
export type ShiftClose = z.output<typeof shiftCloseRecord>;

/**
 * Does not stop at the first broken rule: an OVERRIDE close with neither a count nor a reason is
 * refused twice, once for each field.
 */
function checkShiftClose(close: ShiftClose, context: z.RefinementCtx): void {
  const refuse = (field: keyof ShiftClose, message: string) =>
    contractIssue(context, "SHIFT_CLOSE_COUNT", message, [field]);
  const isAutomatic = close.closeKind === "AUTO";
  if (isAutomatic && close.countedCash !== null) {
    refuse("countedCash", "بستن خودکار شمارش ندارد؛ عددی ساخته نمی‌شود.");
  }
  // Compares with null, so a count of 0n is accepted: an empty till that was counted differs from
  // one that was not.
  if (!isAutomatic && close.countedCash === null) {
    refuse("countedCash", "بستن با شمارش باید نقد شمرده‌شده داشته باشد.");
  }
  if (close.closeKind === "OVERRIDE" && close.reason === null) {
    refuse("reason", "بستن شیفت توسط مدیر دلیل لازم دارد.");
  }
  if (close.shiftId === close.id) refuse("id", "سند بستن شناسهٔ خودش را دارد، نه شناسهٔ شیفت.");
}

export type ShiftCashInput = {
  currency: string;
  openingCount: Amount;
  /** Amounts are positive for money in. Rows whose `origin` is not "LEDGER" come from older records. */
  rows: readonly { amount: Amount; origin: string; kind: string }[];
};

/**
 * Example: opening 100n with rows RECEIPT 50n, PAYOUT -20n and CLOSE_DIFFERENCE -5n. The total is
 * 25n, so expectedCash is 100 + 25 + 5 = 130n, and other is 25 - 50 + 20 + 5 = 0n.
 */
export function shiftExpectedCash({ currency, openingCount, rows }: ShiftCashInput) {
  // The result is dropped and the given string is returned below, so this call can matter only by
  // throwing before anything is summed.
  currencyCode(currency);
  const sumWhere = (counts: (row: ShiftCashInput["rows"][number]) => boolean) =>
    rows.filter(counts).reduce((sum, row) => sum + row.amount, 0n);
  const ofKind = (kind: string) => sumWhere((row) => row.kind === kind);

  const closeDifference = ofKind("CLOSE_DIFFERENCE");
  const total = sumWhere(() => true);
  const receipts = ofKind("RECEIPT");
  const payouts = ofKind("PAYOUT");
  // Both directions share one kind, so the sign separates them. A zero row counts as incoming, and
  // transfersOut stays negative.
  const transfersIn = sumWhere((row) => row.kind === "TRANSFER" && row.amount >= 0n);
  const transfersOut = sumWhere((row) => row.kind === "TRANSFER" && row.amount < 0n);
  // Rows of a kind not named above end up in other, so openingCount, receipts, payouts, both
  // transfer sums and other add up to expectedCash. ledgerNet and legacyNet split the full total
  // instead, close difference included.
  return {
    currency,
    openingCount: amount(openingCount),
    // A shortage or surplus recorded when the shift was closed is not part of the expected cash.
    expectedCash: amount(openingCount + total - closeDifference),
    receipts: amount(receipts),
    payouts: amount(payouts),
    transfersIn: amount(transfersIn),
    transfersOut: amount(transfersOut),
    other: amount(total - receipts - payouts - transfersIn - transfersOut - closeDifference),
    closeDifference: amount(closeDifference),
    ledgerNet: amount(sumWhere((row) => row.origin === "LEDGER")),
    legacyNet: amount(sumWhere((row) => row.origin !== "LEDGER")),
    rowCount: rows.length,
  };
}

export type ShiftCashSummary = ReturnType<typeof shiftExpectedCash>;

/** Positive for a surplus, negative for a shortage; null if the cash was not counted. */
export const shiftCloseDifference = (expected: Amount, counted: Amount | null): Amount | null =>
  counted === null ? null : amount(counted - expected);
