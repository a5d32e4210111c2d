import { z } from "zod";
import { paymentDirectionSchema, paymentLineMethodSchema, paymentPurposeSchema } from "./enums";
import { checkPayment } from "./payment-checks";
import {
  businessDate,
  contractIssue,
  currencyCodeValue,
  deviceNumberValue,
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
} from "./wire";

const cardNumberText = (message: string) => z.string().regex(/^[0-9A-Za-z]{1,32}$/, message);

export const paymentChequeSchema = z.strictObject({
  number: text(40),
  sayadId: orNull(z.string().regex(/^\d{16}$/, "شناسهٔ صیاد باید ۱۶ رقم باشد.")),
  bankName: orNull(text(100)),
  bankBranch: orNull(text(100)),
  accountNumber: orNull(text(40)),
  ownerName: orNull(text(200)),
  dueDate: businessDate,
  issueDate: orNull(businessDate),
  /** A leaf of the business's own cheque book. */
  leafId: orNull(opaqueRef),
  drawnOnAccountId: orNull(opaqueRef),
  /** The cash box in which a received cheque is kept. */
  holdingAccountId: orNull(opaqueRef),
  /** The payee of an issued cheque, if the payment itself has no party. */
  partyId: orNull(opaqueRef),
});

export const paymentLineSchema = z.strictObject({
  id: uuidV7Id,
  lineNo: z.int().min(1),
  method: paymentLineMethodSchema,
  moneyAccountId: orNull(opaqueRef),
  amount: positiveAmountValue,
  shiftId: orNull(uuidRef),
  reference: orNull(text(128)),
  cardRrn: orNull(cardNumberText("RRN نامعتبر است.")),
  cardTraceNo: orNull(cardNumberText("شمارهٔ پیگیری نامعتبر است.")),
  cardMaskedPan: orNull(text(32)),
  terminalCode: orNull(text(32)),
  terminalReceiptId: orNull(text(64)),
  gatewayProvider: orNull(text(64)),
  gatewayReference: orNull(text(128)),
  gatewayAttemptId: orNull(uuidRef),
  proofId: orNull(uuidRef),
  cheque: orNull(paymentChequeSchema),
  /** The id of a received cheque that the shop passes on as payment. */
  chequeId: orNull(opaqueRef),
});

export const PAYMENT_ALLOCATION_TARGETS = ["SALES_INVOICE", "PURCHASE_INVOICE", "OPEN_ITEM"] as const;

export const paymentAllocationSchema = z
  .strictObject({
    targetType: z.enum(PAYMENT_ALLOCATION_TARGETS),
    targetId: opaqueRef,
    amount: positiveAmountValue,
    exchangeRate: orNull(exchangeRateValue),
  })
  .superRefine(({ targetType, targetId }, context) => {
    if (targetType !== "SALES_INVOICE" || uuidRef.safeParse(targetId).success) return;
    const message = "شناسهٔ فاکتور فروش باید UUID متعارف (حروف کوچک) باشد.";
    contractIssue(context, "PAYMENT_ALLOCATION", message, ["targetId"]);
  });

const paymentRecord = z.strictObject({
  documentType: z.literal("PAYMENT"),
  id: uuidV7Id,
  direction: paymentDirectionSchema,
  purpose: paymentPurposeSchema,
  branchId: orNull(intId),
  deviceNumber: orNull(deviceNumberValue),
  partyId: orNull(opaqueRef),
  counterAccountId: orNull(opaqueRef),
  salesOrderId: orNull(uuidRef),
  exchangeGroupId: orNull(uuidV7Id),
  paymentDate: businessDate,
  occurredAt: orNull(instant),
  tillId: orNull(intId),
  shiftId: orNull(uuidRef),
  cashierId: orNull(intId),
  currency: currencyCodeValue,
  exchangeRate: orNull(exchangeRateValue),
  total: positiveAmountValue,
  lines: z.array(paymentLineSchema).min(1).max(50),
  allocations: z.array(paymentAllocationSchema).max(200).default([]),
});

/**
 * A payment that the business received or made. `lines` has the amounts by payment method, and `allocations` says how
 * much of the payment settles which invoice or open balance.
 */
export const paymentSchema = paymentRecord.superRefine(checkPayment, whenValid);

export type PaymentCheque = z.output<typeof paymentChequeSchema>;
export type PaymentLine = z.output<typeof paymentLineSchema>;
export type PaymentAllocation = z.output<typeof paymentAllocationSchema>;
export type Payment = z.output<typeof paymentRecord>;
