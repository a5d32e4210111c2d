/*
 * Applies the rules of a payment that span several fields or rows: amounts must add up, each
 * line's fields must suit its method, and party, purpose and direction must fit together. Control
 * starts in checkPayment, which passes its helpers callbacks that already hold the issue code and
 * the start of the path. A broken rule is reported and the checks go on, so one payment can gather
 * several issues. The payment types are imported as types alone, so payment.ts can import
 * checkPayment without a load cycle between the two.
 */
import type { z } from "zod";
import type { Payment, PaymentLine } from "./payment";
import { checkDocumentRate, contractIssue } from "./wire";

type Refuse = (field: string, message: string) => void;

export function checkPayment(payment: Payment, context: z.RefinementCtx): void {
  const { lines, total } = payment;
  if (sumOf(lines) !== total) {
    contractIssue(context, "PAYMENT_TOTAL_MISMATCH", "جمع ردیف‌ها با مبلغ سند نمی‌خواند.", ["total"]);
  }

  const lineIds = new Set<string>();
  for (const [index, line] of lines.entries()) {
    const refuse: Refuse = (field, message) =>
      contractIssue(context, "PAYMENT_LINE_METHOD", message, ["lines", index, field]);
    if (lineIds.has(line.id)) refuse("id", "شناسهٔ ردیف تکراری است.");
    lineIds.add(line.id);
    // Numbers follow the array order, so lines numbered 1 and 3 are refused at the second line,
    // where 2 is due.
    if (line.lineNo !== index + 1) refuse("lineNo", "شمارهٔ ردیف‌ها باید از ۱ و پشت سر هم باشد.");
    checkMethod(payment, line, refuse);
  }

  checkParty(payment, (field, message) => contractIssue(context, "PAYMENT_PARTY", message, [field]));
  checkAllocations(payment, context);
}

/**
 * The start value 0n lets an empty list sum to zero; without it, reduce throws on a payment that
 * has no allocations.
 */
const sumOf = (rows: readonly { amount: bigint }[]) => rows.reduce((sum, row) => sum + row.amount, 0n);

/** Fields that must be null unless the line's payment method is one of `methods`. */
const METHOD_FIELDS: { methods: PaymentLine["method"][]; fields: (keyof PaymentLine)[] }[] = [
  {
    methods: ["CARD_TERMINAL"],
    fields: ["cardRrn", "cardTraceNo", "cardMaskedPan", "terminalCode", "terminalReceiptId"],
  },
  { methods: ["GATEWAY", "BNPL"], fields: ["gatewayProvider", "gatewayReference", "gatewayAttemptId"] },
  { methods: ["BANK_TRANSFER"], fields: ["proofId"] },
  { methods: ["CHEQUE"], fields: ["cheque", "chequeId"] },
];

function checkMethod(payment: Payment, line: PaymentLine, refuse: Refuse): void {
  const { method } = line;
  const hasMoneyAccount = method !== "CHEQUE" && method !== "SETTLEMENT_DISCOUNT";
  if (!hasMoneyAccount && line.moneyAccountId !== null) {
    refuse("moneyAccountId", "ردیف چک یا تخفیف تسویه حساب وجه ندارد.");
  }
  if (hasMoneyAccount && line.moneyAccountId === null) {
    refuse("moneyAccountId", "ردیف پرداخت باید حساب وجه داشته باشد.");
  }
  // Groups are skipped by method, so a CASH line, which is in no group, must leave the fields of
  // all four null, while a BNPL line may fill the gateway group.
  for (const { methods, fields } of METHOD_FIELDS) {
    if (methods.includes(method)) continue;
    for (const field of fields) {
      if (line[field] !== null) refuse(field, `فیلد ${field} برای روش ${method} مجاز نیست.`);
    }
  }

  if (method === "CHEQUE") checkCheque(payment, line, refuse);
  if (method === "GATEWAY" && (line.gatewayProvider === null || line.gatewayReference === null)) {
    refuse("gatewayReference", "ردیف درگاه باید ارائه‌دهنده و مرجع درگاه را داشته باشد.");
  }
  if (method === "BNPL" && line.gatewayProvider === null) {
    refuse("gatewayProvider", "ردیف اعتباری (BNPL) باید ارائه‌دهنده را داشته باشد.");
  }
  if (method === "SETTLEMENT_DISCOUNT" && payment.purpose !== "SETTLEMENT") {
    refuse("method", "تخفیف تسویه فقط در سند تسویه می‌آید.");
  }
  if (method === "CASH" && payment.tillId !== null) {
    if (line.shiftId === null) refuse("shiftId", "نقد صندوق باید شیفت داشته باشد.");
    else if (payment.shiftId !== null && line.shiftId !== payment.shiftId) {
      refuse("shiftId", "شیفت ردیف نقد با شیفت سند نمی‌خواند.");
    }
  }
}

function checkCheque(
  { direction, partyId }: Payment,
  { cheque, chequeId }: PaymentLine,
  refuse: Refuse,
): void {
  // Equal results mean that both are null or both are set. Returning here lets the code below take
  // a null cheque to mean that chequeId is set.
  if ((cheque === null) === (chequeId === null)) {
    refuse(
      "cheque",
      "ردیف چک یا مشخصات برگ تازه را دارد یا به چک دریافتیِ موجود اشاره می‌کند، نه هر دو و نه هیچ‌کدام.",
    );
    return;
  }
  if (cheque === null) {
    if (direction !== "OUT") refuse("chequeId", "خرج چک دریافتی فقط در پرداخت (خروجی) است.");
    return;
  }

  // Either field marks the cheque as our own, which an incoming payment must not have and an
  // outgoing one with new cheque details must have.
  const isDrawnByUs = cheque.leafId !== null || cheque.drawnOnAccountId !== null;
  if (direction === "IN") {
    if (isDrawnByUs || cheque.partyId !== null) {
      refuse("cheque", "برگ دسته‌چک، بانک صادرکننده و گیرنده فقط برای چک خودمان در پرداخت است.");
    }
    return;
  }
  if (cheque.holdingAccountId !== null) refuse("cheque", "صندوق نگهداری فقط برای چک دریافتی است.");
  if (!isDrawnByUs) refuse("cheque", "چک پرداختی برگ دسته‌چک یا بانک صادرکننده می‌خواهد.");
  if (cheque.partyId !== null && partyId !== null) {
    refuse("cheque", "گیرندهٔ جدای چک فقط در پرداخت بدون شخص است.");
  }
}

function checkParty(payment: Payment, refuse: Refuse): void {
  const { purpose, partyId, counterAccountId, salesOrderId, direction } = payment;
  if (purpose !== "MISC" && purpose !== "CHARGEBACK" && partyId === null) {
    refuse("partyId", "این دریافت/پرداخت باید شخص داشته باشد.");
  }
  if (purpose !== "MISC" && counterAccountId !== null) {
    refuse("counterAccountId", "حساب مقابل فقط برای دریافت/پرداخت متفرقه است.");
  }
  // MISC is exempt from the party rule above, so here it must name a party or a counter account;
  // both together pass.
  if (purpose === "MISC" && partyId === null && counterAccountId === null) {
    refuse("counterAccountId", "دریافت/پرداخت متفرقه بدون شخص باید حساب مقابل داشته باشد.");
  }
  if (purpose !== "ADVANCE" && salesOrderId !== null) {
    refuse("salesOrderId", "اتصال به سفارش فقط برای پیش‌دریافت است.");
  }
  if ((purpose === "REFUND" || purpose === "CHARGEBACK") && direction !== "OUT") {
    refuse("direction", "استرداد و برگشت تراکنش پرداخت خروجی‌اند.");
  }
}

function checkAllocations(payment: Payment, context: z.RefinementCtx): void {
  const { allocations, currency, purpose, partyId, total } = payment;
  const refuse = (message: string, ...path: (string | number)[]) =>
    contractIssue(context, "PAYMENT_ALLOCATION", message, ["allocations", ...path]);
  // Allocating less is allowed: 400n of a total of 500n passes and leaves 100n unallocated.
  if (sumOf(allocations) > total) refuse("جمع تخصیص‌ها از مبلغ سند بیشتر است.");
  if (allocations.length > 0 && (purpose === "ADVANCE" || partyId === null)) {
    refuse("پیش‌دریافت و دریافت/پرداخت بدون شخص تخصیص ندارند.");
  }
  checkDocumentRate(context, currency, payment.exchangeRate, ["exchangeRate"]);

  const targets = new Set<string>();
  for (const [index, { targetType, targetId, exchangeRate }] of allocations.entries()) {
    // The settled document's currency is not part of the payment, so the rate is just required to
    // have the payment's currency on one side: a USD payment refuses a EUR to IRR rate.
    if (exchangeRate && exchangeRate.from !== currency && exchangeRate.to !== currency) {
      refuse("نرخ تخصیص باید میان ارز پرداخت و ارز سند تسویه‌شده باشد.", index, "exchangeRate");
    }
    // Target types contain no space, so two different pairs cannot form the same key.
    const target = `${targetType} ${targetId}`;
    if (targets.has(target)) refuse("تخصیص تکراری به یک سند.", index);
    targets.add(target);
  }
}
