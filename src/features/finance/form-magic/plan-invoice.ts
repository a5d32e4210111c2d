import type { InvoiceBuyerDraft, InvoiceDraftLine } from "@/domain/invoices/draft-lines";
import type { InvoicePaymentType } from "@/domain/invoices/records";
import type { InvoiceDiscountInput } from "@/domain/invoices/totals";
import { faNumber } from "@/domain/text/fa-number";
import { emptyPlan, type FormMagicPick, type FormMagicPlan, toFormAmount, withHint } from "./plan";
import { fillOrKeep, noteRepeated, reviewPerson } from "./plan-steps";
import {
  exactValue,
  type FormMagicPerson,
  type FormMagicResult,
  type PersonMatch,
  type SalesMagicLine,
} from "./reply";

/** The fields of a sales invoice that can be filled from a voice note or photos. */
export interface InvoiceMagicState {
  buyer: InvoiceBuyerDraft;
  lines: InvoiceDraftLine[];
  chosenPaymentType: InvoicePaymentType | null;
  discount: InvoiceDiscountInput;
}

export interface InvoiceMagicOptions {
  currencyCode: string;
  defaultTaxRatePercent: number | null;
  /** Returns the shop's own price in the form's currency, or null if it is unknown. */
  catalogPrice: (variantId: number) => number | null;
  nextKey: () => string;
}

type Plan = FormMagicPlan<InvoiceMagicState>;

export function planInvoiceMagic(
  state: InvoiceMagicState,
  { fields, source }: FormMagicResult<"sales-checkout" | "sales-order">,
  options: InvoiceMagicOptions,
): Plan {
  const plan = emptyPlan({ ...state });
  const toAmount = (amount: number | null | undefined) =>
    toFormAmount(amount, source.currencyCode, options.currencyCode);
  if (fields.customer) planBuyer(plan, fields.customer);
  planLines(plan, fields.lines, toAmount, options);
  if (fields.terms) {
    const isTaken = plan.next.chosenPaymentType !== null;
    const label = isTaken ? "نوع پرداخت" : fields.terms === "CREDIT" ? "نسیه" : "نقدی";
    fillOrKeep(plan, label, isTaken, { chosenPaymentType: fields.terms });
  }
  const discount = toAmount(fields.discount);
  if (discount !== null) {
    const changes = { discount: { type: "AMOUNT" as const, value: discount } };
    fillOrKeep(plan, "تخفیف", plan.next.discount.value > 0, changes);
  }
  if (fields.payments?.length) {
    plan.notes.push("پرداخت‌های خوانده‌شده در این فرم ثبت نمی‌شوند؛ دریافت را جدا ثبت کنید.");
  }
  const note = fields.note?.trim();
  if (note) plan.notes.push(`یادداشت: ${note}`);
  return plan;
}

const buyerOf = ({ customerId, name, mobile }: FormMagicPerson): InvoiceBuyerDraft => ({
  customerId,
  name,
  mobile: mobile ?? "",
});

function planBuyer(plan: Plan, match: PersonMatch) {
  const title = "مشتری";
  const { customerId, name, mobile } = plan.next.buyer;
  const person = exactValue(match);
  if (customerId !== null || name.trim() || mobile.trim()) {
    plan.kept.push(title);
  } else if (person) {
    fillOrKeep(plan, title, false, { buyer: buyerOf(person) });
  } else if (match.status === "NONE") {
    fillOrKeep(plan, "نام خریدار", false, { buyer: { customerId: null, name: match.raw, mobile: "" } });
    plan.notes.push(`«${match.raw}» در فهرست مشتری‌ها نبود؛ به‌عنوان نام خریدار نوشته شد.`);
  } else {
    const isCustomer = (one: FormMagicPerson) => one.customerId !== null;
    reviewPerson(plan, { match, key: "customer", title, noun: title, accepts: isCustomer });
  }
}

type ToAmount = (amount: number | null | undefined) => number | null;

function planLines(
  plan: Plan,
  lines: readonly SalesMagicLine[],
  toAmount: ToAmount,
  options: InvoiceMagicOptions,
) {
  const before = plan.next.lines;
  const repeated: string[] = [];
  let withoutPrice = 0;
  for (const read of lines) {
    const unitPrice = priceOf(read, toAmount, options);
    if (unitPrice === 0 && read.unitPrice !== 0) withoutPrice += 1;
    const line: InvoiceDraftLine = {
      key: options.nextKey(),
      variantId: read.variantId,
      name: read.name,
      unitLabel: read.unitLabel || null,
      quantity: read.quantity > 0 ? read.quantity : 1,
      unitPrice,
      discountPercent: null,
      discountAmount: toAmount(read.discount),
      taxRatePercent: options.defaultTaxRatePercent,
      note: read.note?.trim() || null,
    };
    const isSame = ({ variantId, name }: InvoiceDraftLine) =>
      line.variantId ? variantId === line.variantId : name === line.name;
    if (before.some(isSame)) repeated.push(line.name);
    plan.next.lines = withLine(plan.next.lines, line);
    if (read.kind === "GOODS" && !read.variantId && read.candidates?.length) {
      plan.review.push(reviewOfLine(read, line.key));
    }
  }
  if (lines.length > 0) plan.filled.push(`${faNumber(lines.length)} ردیف`);
  noteRepeated(plan, repeated);
  if (withoutPrice > 0) plan.notes.push(`${faNumber(withoutPrice)} ردیف قیمت ندارد؛ قیمت را وارد کنید.`);
}

function priceOf(
  { unitPrice, catalogUnitPrice, variantId }: SalesMagicLine,
  toAmount: ToAmount,
  { catalogPrice }: InvoiceMagicOptions,
): number {
  const read = unitPrice === 0 ? 0 : toAmount(unitPrice);
  const listed = variantId ? (toAmount(catalogUnitPrice) ?? catalogPrice(variantId)) : null;
  return read ?? listed ?? 0;
}

/**
 * Adds a line or, if the product is already listed at the same price, increases the quantity of that line. The discount
 * and the note of the new line are then dropped.
 */
function withLine(lines: readonly InvoiceDraftLine[], line: InvoiceDraftLine): InvoiceDraftLine[] {
  const same = lines.find(
    ({ variantId, unitPrice }) => variantId && variantId === line.variantId && unitPrice === line.unitPrice,
  );
  if (!same) return [...lines, line];
  const quantity = Math.round((same.quantity + line.quantity) * 1000) / 1000;
  return lines.map((one) => (one === same ? { ...same, quantity } : one));
}

function reviewOfLine({ name, candidates }: SalesMagicLine, lineKey: string) {
  return {
    key: `line-${lineKey}`,
    title: "کالا",
    message: `«${name}» دقیق پیدا نشد و آزاد ثبت شد. اگر یکی از این‌هاست انتخاب کنید.`,
    options: (candidates ?? []).map((variant) =>
      withHint(
        {
          id: `${lineKey}-${variant.variantId}`,
          label: variant.name,
          value: { kind: "variant", lineKey, variant } satisfies FormMagicPick,
        },
        variant.unitLabel,
      ),
    ),
  };
}

export function applyInvoicePick(state: InvoiceMagicState, pick: FormMagicPick): InvoiceMagicState {
  if (pick.kind === "customer") return { ...state, buyer: buyerOf(pick.party) };
  if (pick.kind !== "variant") return state;
  const { variantId, name, unitLabel, price } = pick.variant;
  const lines = state.lines.map((line) =>
    line.key === pick.lineKey
      ? {
          ...line,
          variantId,
          name,
          unitLabel: unitLabel || line.unitLabel,
          unitPrice: line.unitPrice > 0 ? line.unitPrice : (price ?? 0),
        }
      : line,
  );
  return { ...state, lines };
}
