/*
 * Checks the rules that span the documents of one envelope, which a schema for a single document
 * cannot see. One pass compares each document with the envelope and with the ids and printed
 * numbers met before it. Then the envelope is checked as a whole for its till, branch, exchanges
 * and allocations. Faults are reported on the Zod context rather than thrown, so one run can
 * report several.
 */
import type { z } from "zod";
import type { Payment } from "@/domain/documents/payment";
import type { SalesInvoice } from "@/domain/documents/sales-invoice";
import { contractIssue } from "@/domain/documents/wire";
import { type DeviceDocument, deviceDocumentDate } from "./device-document";
import type { DeviceEnvelope } from "./device-envelope";
import { checkEnvelopeAllocations } from "./envelope-allocations";

export function checkEnvelope(envelope: DeviceEnvelope, context: z.RefinementCtx): void {
  const { documents } = envelope;
  // The set starts with the envelope's own id, so a document cannot reuse that either.
  const ids = new Set([envelope.id]);
  const deviceNumbers = new Set<string>();
  for (const [index, document] of documents.entries()) {
    // Binds the position of the document, so the helpers name just a field. Without a field the
    // issue points at the document itself.
    const refuse: Refuse = (code, message, field) =>
      contractIssue(context, code, message, ["documents", index, ...(field ? [field] : [])]);
    if (ids.has(document.id)) refuse("ENVELOPE_DUPLICATE_ID", "شناسهٔ سند در پوشه تکراری است.", "id");
    ids.add(document.id);
    checkMoment(document, envelope, refuse);
    if (document.documentType === "SALES_INVOICE") checkInvoice(document, envelope, refuse);
    checkTill(document, refuse);
    checkDeviceNumber(document, deviceNumbers, refuse);
  }

  // Documents without a till count as null, which `countDistinct` leaves out, so they can go with
  // the documents of any one till.
  const tills = documents.map((document) => ("tillId" in document ? document.tillId : null));
  if (countDistinct(tills) > 1) {
    contractIssue(context, "ENVELOPE_TILL_CONTEXT", "اسناد یک پوشه باید از یک صندوق باشند.", ["documents"]);
  }
  const branches = documents.map((document) => ("branchId" in document ? document.branchId : null));
  if (countDistinct(branches) > 1) {
    contractIssue(context, "ENVELOPE_BRANCH", "اسناد یک پوشه باید از یک شعبه باشند.", ["documents"]);
  }
  checkExchanges(documents, context);
  checkEnvelopeAllocations(documents, context);
}

type Refuse = (code: string, message: string, field?: string) => void;

/**
 * The dates are compared as strings, but the moments by `getTime`, because two `Date` objects for
 * the same moment are never equal by `!==`. A document without a moment passes.
 */
function checkMoment(document: DeviceDocument, envelope: DeviceEnvelope, refuse: Refuse): void {
  if (deviceDocumentDate(document) !== envelope.businessDate) {
    refuse("ENVELOPE_BUSINESS_DATE", "تاریخ کسب‌وکار سند با پوشه نمی‌خواند.");
  }
  const occurredAt = "occurredAt" in document ? document.occurredAt : null;
  if (occurredAt && occurredAt.getTime() !== envelope.occurredAt.getTime()) {
    refuse("ENVELOPE_OCCURRED_AT", "زمان وقوع سند با پوشه نمی‌خواند.", "occurredAt");
  }
}

/**
 * An instalment sale is refused here even if the rest of the invoice is valid. The engine version
 * must equal the envelope's exactly.
 */
function checkInvoice(invoice: SalesInvoice, { engineVersion }: DeviceEnvelope, refuse: Refuse): void {
  if (invoice.settlementTerms === "INSTALLMENT") {
    refuse(
      "ENVELOPE_INSTALLMENT_UNSUPPORTED",
      "فروش اقساطی از صندوق هنوز پذیرفته نمی‌شود: بخش قرارداد اقساط پوشه تعریف نشده است. این فروش را در پنل ثبت کنید.",
      "settlementTerms",
    );
  }
  if (invoice.pricingEngineVersion !== engineVersion) {
    const message = "نسخهٔ موتور قیمت سند با پوشه نمی‌خواند.";
    refuse("ENVELOPE_ENGINE_VERSION", message, "pricingEngineVersion");
  }
}

/**
 * Till, shift and cashier are required together for sales, payments and transfers; one null among
 * them is enough to refuse. Other documents return early.
 */
function checkTill(document: DeviceDocument, refuse: Refuse): void {
  const { documentType } = document;
  if (documentType !== "SALES_INVOICE" && documentType !== "PAYMENT" && documentType !== "TRANSFER") return;
  if (document.tillId === null || document.shiftId === null || document.cashierId === null) {
    refuse("ENVELOPE_TILL_CONTEXT", "سند صندوق باید صندوق، شیفت و صندوقدار داشته باشد.");
  }
}

/**
 * Reports a missing or duplicate printed number. Sales, returns, receipts and payouts each have their own number
 * series, and only sales and returns must have a number.
 */
function checkDeviceNumber(document: DeviceDocument, used: Set<string>, refuse: Refuse): void {
  const { documentType } = document;
  if (documentType !== "SALES_INVOICE" && documentType !== "PAYMENT") return;
  if (document.deviceNumber === null) {
    if (documentType === "PAYMENT") return;
    refuse("ENVELOPE_DEVICE_NUMBER", "فاکتور و برگشت صندوق باید شمارهٔ چاپی داشته باشند.", "deviceNumber");
    return;
  }
  // The series is part of the key, so a sale and a return may both have number 12, as "SALE 12"
  // and "RETURN 12", while a second "SALE 12" is refused.
  const series = documentType === "SALES_INVOICE" ? document.kind : document.direction;
  const number = `${series} ${document.deviceNumber}`;
  if (used.has(number)) refuse("ENVELOPE_DEVICE_NUMBER", "شمارهٔ چاپی در پوشه تکراری است.", "deviceNumber");
  used.add(number);
}

const countDistinct = (values: readonly (number | null)[]) =>
  new Set(values.filter((value) => value !== null)).size;

type ExchangeDocument = SalesInvoice | Payment;

/** An exchange is one return, one sale and at most one payment of the difference, with the same party and currency. */
function checkExchanges(documents: readonly DeviceDocument[], context: z.RefinementCtx): void {
  // `first` keeps the position of the group's earliest document, so that a fault of the whole
  // group is reported once, at that document.
  const groups = new Map<string, { first: number; members: ExchangeDocument[] }>();
  for (const [index, document] of documents.entries()) {
    if (document.documentType !== "SALES_INVOICE" && document.documentType !== "PAYMENT") continue;
    if (document.exchangeGroupId === null) continue;
    const group = groups.get(document.exchangeGroupId) ?? { first: index, members: [] };
    group.members.push(document);
    groups.set(document.exchangeGroupId, group);
  }
  for (const { first, members } of groups.values()) {
    const fault = exchangeFault(members);
    if (fault)
      contractIssue(context, "ENVELOPE_EXCHANGE_GROUP", fault, ["documents", first, "exchangeGroupId"]);
  }
}

/**
 * Returns just the first fault, or null for a valid exchange. A return with two sales fails on the
 * counts, and so does a lone payment whose partners are not in this envelope.
 */
function exchangeFault(members: readonly ExchangeDocument[]): string | null {
  const roles = members.map((member) => (member.documentType === "PAYMENT" ? "PAYMENT" : member.kind));
  const count = (role: (typeof roles)[number]) => roles.filter((other) => other === role).length;
  if (count("RETURN") !== 1 || count("SALE") !== 1 || count("PAYMENT") > 1) {
    return "تعویض باید دقیقاً یک برگشت و یک فروش و حداکثر یک پرداخت اختلاف در همین پوشه داشته باشد.";
  }
  // The counts above ensure at least a return and a sale, so there is a first member to compare
  // the others with. This must therefore stay after that check.
  const [{ partyId, currency }] = members;
  if (members.some((member) => member.partyId !== partyId)) return "اسناد یک تعویض باید برای یک شخص باشند.";
  if (members.some((member) => member.currency !== currency)) return "اسناد یک تعویض باید به یک ارز باشند.";
  return null;
}
