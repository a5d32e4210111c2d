import { z } from "zod";
import type { SalesInvoiceWire } from "@/domain/documents/sales-invoice";
import {
  priceSalesInvoice,
  type UnpricedInvoice,
  type UnpricedLine,
} from "@/domain/documents/sales-invoice-pricing";
import { invalidInput } from "@/domain/money/money-error";
import { canonicalJSON } from "./canonical-json";
import { type SalesOrder, type SalesOrderWire, salesOrderSchema } from "./sales-order";
import { sha256Hex } from "./sha256";

const isDecoded = (order: SalesOrder | SalesOrderWire): order is SalesOrder =>
  typeof order.totals?.total === "bigint";

/** Returns the order in its wire format, with all default values filled in. */
export const salesOrderWire = (order: SalesOrder | SalesOrderWire): SalesOrderWire =>
  z.encode(salesOrderSchema, isDecoded(order) ? order : z.decode(salesOrderSchema, order));

export const salesOrderHash = (order: SalesOrder | SalesOrderWire) =>
  sha256Hex(canonicalJSON(salesOrderWire(order)));

export type UnpricedOrder = Omit<
  SalesOrderWire,
  "documentType" | "pricingEngineVersion" | "lines" | "totals"
> & { lines: UnpricedLine[] };

/** Removes the calculated amounts and the return fields from a line, so that it can be priced again. */
const pricingInputOf = (line: UnpricedLine): UnpricedLine => ({
  id: line.id,
  lineNo: line.lineNo,
  variantId: line.variantId ?? null,
  revenueAccountId: line.revenueAccountId ?? null,
  description: line.description,
  goodsNationalId: line.goodsNationalId ?? null,
  taxCategoryId: line.taxCategoryId ?? null,
  appliedPriceId: line.appliedPriceId ?? null,
  quantity: line.quantity,
  priceCurrency: line.priceCurrency ?? null,
  priceListUnitPrice: line.priceListUnitPrice ?? null,
  listUnitPrice: line.listUnitPrice,
  baseDiscountPercent: line.baseDiscountPercent ?? null,
  // A priced line can have a base discount and a unit price, but the pricing engine accepts only one of the two.
  unitPrice: line.baseDiscountPercent ? null : (line.unitPrice ?? null),
  taxRate: line.taxRate,
  discounts: line.discounts ?? [],
});

/** Returns the fields that an order and its invoice share. */
const sharedTerms = (document: UnpricedOrder | UnpricedInvoice) => ({
  branchId: document.branchId,
  currency: document.currency,
  exchangeRate: document.exchangeRate ?? null,
  priceRates: document.priceRates ?? [],
  taxPricing: document.taxPricing,
  pricing: document.pricing,
  lines: document.lines.map(pricingInputOf),
});

export function priceSalesOrder(order: UnpricedOrder): SalesOrderWire {
  const { pricingEngineVersion, lines, totals } = priceSalesInvoice({
    ...sharedTerms(order),
    id: order.id,
    kind: "SALE",
    channel: order.channel,
    partyId: order.partyId ?? "order",
    issueDate: order.orderDate,
  });
  return { ...order, documentType: "SALES_ORDER", pricingEngineVersion, lines, totals };
}

type OrderOptions = Partial<Pick<SalesOrderWire, "id" | "channel" | "depositDueDate" | "note">>;

/** Turns a sale into an order on which the customer pays a deposit. */
export function salesOrderFromInvoice(invoice: SalesInvoiceWire, options: OrderOptions = {}): SalesOrderWire {
  if ((invoice.kind && invoice.kind !== "SALE") || invoice.originInvoiceId || invoice.exchangeGroupId) {
    throw invalidInput("فقط فروش به سفارش بیعانه‌ای تبدیل می‌شود، نه مرجوعی یا تعویض.");
  }
  return priceSalesOrder({
    ...sharedTerms(invoice),
    id: options.id ?? invoice.id,
    kind: "ORDER",
    channel: options.channel ?? invoice.channel,
    partyId: invoice.partyId ?? null,
    buyer: null,
    orderDate: invoice.issueDate,
    validUntil: null,
    invoiceTiming: "ON_SHIP",
    requestedTerms: "CASH",
    cashOnDelivery: null,
    installmentTermsId: null,
    depositDueDate: options.depositDueDate ?? null,
    shippingAddress: null,
    note: options.note ?? null,
  });
}

type InvoiceOptions = Pick<SalesInvoiceWire, "id" | "partyId" | "issueDate"> &
  Partial<Pick<SalesInvoiceWire, "channel" | "occurredAt" | "cashierId" | "settlementTerms" | "dueDate">> & {
    lineIds?: readonly string[];
  };

/** Turns an order into its invoice. Throws if pricing the order again changes the agreed amounts. */
export function salesInvoiceFromOrder(
  agreed: SalesOrder | SalesOrderWire,
  options: InvoiceOptions,
): SalesInvoiceWire {
  const order = salesOrderWire(agreed);
  if (order.kind !== "ORDER") {
    throw invalidInput("پیش‌فاکتور مستقیم فاکتور نمی‌شود؛ نخست آن را به سفارش تبدیل کنید.");
  }
  const lineIds = options.lineIds ?? order.lines.map(({ lineNo }) => orderInvoiceLineId(options.id, lineNo));
  if (lineIds.length !== order.lines.length) {
    throw invalidInput("برای هر ردیف سفارش یک شناسهٔ ردیف فاکتور لازم است.");
  }

  const terms = sharedTerms(order);
  const invoice = priceSalesInvoice({
    ...terms,
    id: options.id,
    kind: "SALE",
    channel: options.channel ?? order.channel,
    partyId: options.partyId,
    salesOrderId: order.id,
    issueDate: options.issueDate,
    occurredAt: options.occurredAt ?? null,
    cashierId: options.cashierId ?? null,
    settlementTerms: options.settlementTerms ?? "CASH",
    dueDate: options.dueDate ?? null,
    lines: terms.lines.map((line, index) => ({ ...line, id: lineIds[index] })),
  });
  if (amountsOf(invoice) !== amountsOf(order)) {
    throw invalidInput(
      "مبلغ‌های سفارش با قیمت‌گذاری دوبارهٔ آن نمی‌خوانند؛ سفارش را دوباره قیمت‌گذاری و ویرایش کنید.",
    );
  }
  return invoice;
}

const amountsOf = ({ pricingEngineVersion, totals, lines }: SalesInvoiceWire | SalesOrderWire) =>
  canonicalJSON({
    engine: pricingEngineVersion,
    totals,
    lines: lines.map((line) => ({ ...line, id: null })),
  });

/** Derives the id of an invoice line, so that device and server get the same id without sending it to each other. */
export function orderInvoiceLineId(invoiceId: string, lineNo: number): string {
  const hash = sha256Hex(`${invoiceId}:line:${lineNo}`);
  const time = invoiceId.replaceAll("-", "").slice(0, 12);
  const variant = (8 + (Number.parseInt(hash[3], 16) % 4)).toString(16);
  return [
    time.slice(0, 8),
    time.slice(8),
    `7${hash.slice(0, 3)}`,
    variant + hash.slice(4, 7),
    hash.slice(7, 19),
  ].join("-");
}
