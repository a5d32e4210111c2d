import type { IsoDay } from "@/domain/dates/jalali";
import type { InventoryDocumentItem } from "@/domain/inventory/document-item";
import { stepQuantity } from "@/domain/inventory/line-quantity";
import { faNumber } from "@/domain/text/fa-number";
import { emptyPlan, type FormMagicPick, type FormMagicPlan, toFormAmount, withHint } from "./plan";
import {
  fillOrKeep,
  hasParty,
  noteRepeated,
  planDate,
  planText,
  reviewPerson,
  reviewPersonWithoutParty,
} from "./plan-steps";
import {
  exactValue,
  type FormMagicResult,
  type MagicVariant,
  type PersonMatch,
  type PurchaseMagicLine,
} from "./reply";

/** The fields of the purchase form that can be filled from a voice note or photos. */
export interface PurchaseMagicState {
  supplierPartyId: string | null;
  items: InventoryDocumentItem[];
  discountTotal: number;
  shippingTotal: number;
  supplierInvoiceNo: string;
  description: string;
  daysAgo: number;
}

type Plan = FormMagicPlan<PurchaseMagicState>;
type ToAmount = (amount: number | null | undefined) => number | null;

export function planPurchaseMagic(
  state: PurchaseMagicState,
  { fields, source }: FormMagicResult<"purchase-invoice">,
  { currencyCode, today }: { currencyCode: string; today: IsoDay },
): Plan {
  const plan = emptyPlan({ ...state });
  const toAmount: ToAmount = (amount) => toFormAmount(amount, source.currencyCode, currencyCode);
  if (fields.supplier) planSupplier(plan, fields.supplier);
  const lineDiscounts = planLines(plan, fields.lines, toAmount);

  const discountTotal = (toAmount(fields.discount) ?? 0) + lineDiscounts;
  if (discountTotal > 0) {
    const isTaken = plan.next.discountTotal > 0;
    const label = lineDiscounts > 0 && !isTaken ? "تخفیف (همراه تخفیف ردیف‌ها)" : "تخفیف";
    fillOrKeep(plan, label, isTaken, { discountTotal });
  }
  const shippingTotal = toAmount(fields.shipping);
  if (shippingTotal !== null) {
    fillOrKeep(plan, "هزینهٔ حمل", plan.next.shippingTotal > 0, { shippingTotal });
  }
  planText(plan, "supplierInvoiceNo", "شمارهٔ فاکتور", fields.supplierInvoiceNo);
  planText(plan, "description", "شرح", fields.description);
  planDate(plan, fields.effectiveDate, today);
  if (fields.dueDate) plan.notes.push("سررسید پرداخت خوانده شد؛ فرم موبایل سررسید ندارد.");
  return plan;
}

function planSupplier(plan: Plan, match: PersonMatch) {
  const title = "تأمین‌کننده";
  const person = exactValue(match);
  if (plan.next.supplierPartyId) plan.kept.push(title);
  else if (!person) reviewPerson(plan, { match, key: "supplier", title, noun: title, accepts: hasParty });
  else if (!person.partyId) reviewPersonWithoutParty(plan, "supplier", title, person);
  else fillOrKeep(plan, title, false, { supplierPartyId: person.partyId });
}

/** Adds the lines. Returns the sum of their discounts, because the form has only one discount for the whole invoice. */
function planLines(plan: Plan, lines: readonly PurchaseMagicLine[], toAmount: ToAmount): number {
  const before = plan.next.items;
  const repeated: string[] = [];
  const services = lines.filter(({ kind }) => kind === "SERVICE");
  let lineDiscounts = 0;
  let matched = 0;
  let lacksPrice = false;
  lines.forEach((line, position) => {
    if (line.kind === "SERVICE") return;
    const unitCost = line.unitPrice === 0 ? 0 : toAmount(line.unitPrice);
    lineDiscounts += toAmount(line.discount) ?? 0;
    if (!line.variantId) {
      plan.review.push(reviewOfLine(line, position, unitCost));
      return;
    }
    const variant = { variantId: line.variantId, name: line.name };
    if (before.some(({ variantId }) => variantId === line.variantId)) repeated.push(line.name);
    plan.next.items = withLine(plan.next.items, variant, line.quantity, unitCost);
    matched += 1;
    lacksPrice ||= line.unitPrice === null;
  });
  if (matched > 0) plan.filled.push(`${faNumber(matched)} کالا`);
  noteRepeated(plan, repeated);
  if (lacksPrice) plan.notes.push("قیمت خرید بعضی کالاها خوانده نشد؛ آن‌ها را وارد کنید.");
  if (services.length > 0) {
    const names = services.map(({ name }) => name).join("، ");
    plan.notes.push(`ردیف خدماتی (${names}) در فرم موبایل جا ندارد؛ آن را از پنل ثبت کنید.`);
  }
  return lineDiscounts;
}

function reviewOfLine(
  { name, quantity, unitLabel, candidates }: PurchaseMagicLine,
  position: number,
  unitCost: number | null,
) {
  const options = (candidates ?? []).map((variant) =>
    withHint(
      {
        id: `${position}-${variant.variantId}`,
        label: variant.name,
        value: { kind: "line", variant, quantity, unitCost } satisfies FormMagicPick,
      },
      variant.unitLabel,
    ),
  );
  const message =
    options.length > 0
      ? `«${name}» (${faNumber(quantity)} ${unitLabel || "عدد"}) دقیق پیدا نشد. کالای درست را انتخاب کنید.`
      : `«${name}» در کالاها پیدا نشد؛ از «افزودن کالا» انتخاب یا تعریف کنید.`;
  return { key: `line-${position}`, title: "کالا", message, options };
}

/** Adds a line or, if the product is already listed at the same price, increases the quantity of that line. */
function withLine(
  items: readonly InventoryDocumentItem[],
  { variantId, name }: MagicVariant,
  quantity: number,
  unitCost: number | null,
): InventoryDocumentItem[] {
  const unitPrice = unitCost === null ? "" : String(unitCost);
  const same = items.findIndex((item) => item.variantId === variantId && item.unitPrice === unitPrice);
  if (same < 0) {
    return [...items, { variantId, productName: name, variantTitle: "", value: String(quantity), unitPrice }];
  }
  return items.map((item, index) =>
    index === same ? { ...item, value: sumText(item.value, quantity) } : item,
  );
}

const sumText = (value: string, quantity: number) =>
  Number.isFinite(Number(value) + quantity) ? stepQuantity(Number(value), quantity, 0) : value;

export function applyPurchasePick(state: PurchaseMagicState, pick: FormMagicPick): PurchaseMagicState {
  if (pick.kind === "line") {
    return { ...state, items: withLine(state.items, pick.variant, pick.quantity, pick.unitCost) };
  }
  const supplierPartyId = pick.kind === "supplier" ? pick.party.partyId : null;
  return supplierPartyId ? { ...state, supplierPartyId } : state;
}
