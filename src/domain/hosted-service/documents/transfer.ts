/*
 * Declares the strict schema of a cash transfer and adds two checks that need more than one field:
 * the accounts must differ, and the rate is checked together with the currency.
 */
import { z } from "zod";
import {
  businessDate,
  checkDocumentRate,
  contractIssue,
  currencyCodeValue,
  exchangeRateValue,
  instant,
  intId,
  opaqueRef,
  orNull,
  positiveAmountValue,
  text,
  uuidRef,
  uuidV7Id,
  whenValid,
} from "@/domain/documents/wire";

/** Money moved between two accounts of the business. */
export const cashTransferSchema = z
  .strictObject({
    documentType: z.literal("TRANSFER"),
    id: uuidV7Id,
    branchId: orNull(intId),
    transferDate: businessDate,
    occurredAt: orNull(instant),
    fromAccountId: opaqueRef,
    toAccountId: opaqueRef,
    currency: currencyCodeValue,
    exchangeRate: orNull(exchangeRateValue),
    amount: positiveAmountValue,
    tillId: orNull(intId),
    shiftId: orNull(uuidRef),
    cashierId: orNull(intId),
    reference: orNull(text(128)),
    note: orNull(text(500)),
  })
  .superRefine((transfer, context) => {
    // The amount must be positive, so the direction comes only from the two account fields; with
    // equal accounts no money would move.
    if (transfer.fromAccountId === transfer.toAccountId) {
      contractIssue(context, "TRANSFER_ACCOUNTS", "حساب مبدأ و مقصد انتقال یکی است.", ["toAccountId"]);
    }
    // Runs even if the accounts were refused, so both problems can be reported together.
    checkDocumentRate(context, transfer.currency, transfer.exchangeRate, ["exchangeRate"]);
  }, whenValid);

export type CashTransfer = z.output<typeof cashTransferSchema>;
