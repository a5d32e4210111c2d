import { canonicalDecimal } from "./canonical-decimal";
import type { InventoryDocumentItem } from "./document-item";
import { type InventoryFormType, lineModeOf, STOCK_TYPE_OF } from "./form-types";
import { stepQuantity } from "./line-quantity";
import type { StockDocumentType } from "./stock-labels";

const MAX_LINES = 1000;
const MAX_REASON = 500;
const QUANTITY_DECIMALS = 3;
const COST_DECIMALS = 4;

/** Ids created by the app, so that the service recognizes a retry as the same document. */
export type StockFormIds = {
  document: string;
  /** The line id of each variant, by variant id. */
  lines: Record<string, string>;
};

export type StockDocumentInput = {
  type: InventoryFormType;
  branchId: number | null;
  targetBranchId: number | null;
  docDate: string;
  reason: string;
  items: readonly InventoryDocumentItem[];
};

export type StockDocumentBody = {
  documentType: "STOCK_DOCUMENT";
  id: string;
  type: StockDocumentType;
  branchId: number;
  docDate: string;
  targetBranchId: number | null;
  reason: string | null;
  currency: null;
  lines: {
    id: string;
    lineNo: number;
    variantId: number;
    /** Negative for outgoing stock. */
    quantity: string;
    unitCost: string | null;
    lotId: null;
    targetVariantId?: number;
  }[];
};

export type StockCountPlan = {
  id: string;
  branchId: number;
  reason: string | null;
  variantIds: number[];
  lines: CountedLine[];
};

export type CountedLine = {
  variantId: number;
  countedQuantity: string;
  unitCost: string | null;
  /** The system's stock when the quantity was entered, or null if unknown. It is not sent. */
  stockThen: number | null;
};

/** The errors are sentences for the user, in the order in which they were found. */
export type StockBuildResult<Body> = { ok: true; value: Body } | { ok: false; errors: string[] };

/** Returns the date in the phone's time zone, as YYYY-MM-DD. */
export function businessDateText(moment: Date): string {
  const two = (number: number) => String(number).padStart(2, "0");
  return `${moment.getFullYear()}-${two(moment.getMonth() + 1)}-${two(moment.getDate())}`;
}

/** Adds an id for the document and for each line that has none. Returns `current` itself if nothing was missing. */
export function ensureStockFormIds(
  current: StockFormIds | null | undefined,
  items: readonly { variantId: number }[],
  newId: () => string,
): StockFormIds {
  const lines = { ...current?.lines };
  let isComplete = Boolean(current);
  for (const { variantId } of items) {
    if (lines[variantId]) continue;
    lines[variantId] = newId();
    isComplete = false;
  }
  return current && isComplete ? current : { document: current?.document ?? newId(), lines };
}

/** For all types except goods receipts, which have no stock type, and counts, which `buildStockCount` builds. */
export function buildStockDocument(
  input: StockDocumentInput,
  ids: StockFormIds,
): StockBuildResult<StockDocumentBody> {
  const type = STOCK_TYPE_OF[input.type];
  const { branchId, targetBranchId, docDate, items } = input;
  const reason = input.reason.trim();
  const errors: string[] = [];
  if (!branchId) errors.push(NO_BRANCH);
  if (type === "ADJUSTMENT" && !reason) errors.push("دلیل تغییر موجودی را در توضیحات بنویسید.");
  errors.push(...commonProblems(reason, items));
  if (type === "TRANSFER") {
    if (!targetBranchId) errors.push("شعبهٔ مقصد را انتخاب کنید.");
    else if (targetBranchId === branchId) errors.push("شعبهٔ مقصد باید با شعبهٔ مبدأ فرق داشته باشد.");
  }
  if (!/^[0-9]{4}-[0-9]{2}-[0-9]{2}$/.test(docDate)) errors.push("تاریخ سند نامعتبر است.");

  const { unitCost } = lineModeOf(input.type);
  const isIncoming = input.type === "OPENING" || input.type === "ADJUSTMENT_IN";
  const lines = linesOf<StockDocumentBody["lines"][number]>(items, errors, (item, index) => {
    const quantity = canonicalDecimal(item.value, QUANTITY_DECIMALS);
    if (quantity === null || quantity === "0")
      return "مقدار باید عددی بزرگ‌تر از صفر با حداکثر سه رقم اعشار باشد.";
    const cost = unitCost === "none" ? null : unitCostOf(item);
    if (cost === undefined) return BAD_COST;
    if (unitCost === "required" && cost === null) return "بهای واحد موجودی اول دوره را وارد کنید.";
    const { variantId, targetVariantId } = item;
    if (type === "RECLASS") {
      if (!targetVariantId) return "تنوع مقصد را انتخاب کنید.";
      if (targetVariantId === variantId) return "تنوع مقصد باید با تنوع مبدأ فرق داشته باشد.";
    }
    const id = ids.lines[variantId];
    if (!id) return "شناسهٔ ردیف ساخته نشده است؛ دوباره ذخیره کنید.";
    return {
      id,
      lineNo: index + 1,
      variantId,
      quantity: isIncoming ? quantity : `-${quantity}`,
      unitCost: cost,
      lotId: null,
      ...(type === "RECLASS" && targetVariantId ? { targetVariantId } : {}),
    };
  });

  if (errors.length > 0 || !branchId || !type) return { ok: false, errors };
  return {
    ok: true,
    value: {
      documentType: "STOCK_DOCUMENT",
      id: ids.document,
      type,
      branchId,
      docDate,
      targetBranchId: type === "TRANSFER" ? targetBranchId : null,
      reason: reason || null,
      currency: null,
      lines,
    },
  };
}

export function buildStockCount(
  input: Pick<StockDocumentInput, "branchId" | "reason" | "items">,
  id: string,
): StockBuildResult<StockCountPlan> {
  const { branchId, items } = input;
  const reason = input.reason.trim();
  const errors = branchId ? [] : [NO_BRANCH];
  errors.push(...commonProblems(reason, items));
  const lines = linesOf<StockCountPlan["lines"][number]>(items, errors, (item) => {
    const countedQuantity = canonicalDecimal(item.value, QUANTITY_DECIMALS);
    if (countedQuantity === null) return "موجودی شمارش‌شده باید عددی نامنفی با حداکثر سه رقم اعشار باشد.";
    const unitCost = unitCostOf(item);
    if (unitCost === undefined) return BAD_COST;
    return {
      variantId: item.variantId,
      countedQuantity,
      unitCost,
      stockThen: item.branchInventoryQuantity ?? null,
    };
  });
  if (errors.length > 0 || !branchId) return { ok: false, errors };
  const variantIds = lines.map(({ variantId }) => variantId);
  return { ok: true, value: { id, branchId, reason: reason || null, variantIds, lines } };
}

/**
 * Returns the quantity that would have been counted at the start of the count, because the service compares it with the
 * stock at that time. To do so, adds what was sold between the start and the entry of the quantity, and subtracts what
 * came in. If `stockThen` or `stockAtStart` is null, returns the counted quantity unchanged.
 */
export const countedAtStart = (
  { countedQuantity, stockThen }: Pick<CountedLine, "countedQuantity" | "stockThen">,
  stockAtStart: number | null,
): string =>
  stockThen === null || stockAtStart === null
    ? countedQuantity
    : stepQuantity(Number(countedQuantity), stockAtStart - stockThen, Number.NEGATIVE_INFINITY);

const NO_BRANCH = "شعبه را انتخاب کنید.";
const BAD_COST = "بهای واحد باید عدد نامنفی با حداکثر چهار رقم اعشار باشد.";

function commonProblems(reason: string, items: readonly unknown[]): string[] {
  const problems: string[] = [];
  if (reason.length > MAX_REASON) problems.push("توضیحات سند حداکثر ۵۰۰ نویسه است.");
  if (items.length === 0) problems.push("دست‌کم یک کالا به سند اضافه کنید.");
  if (items.length > MAX_LINES) problems.push("یک سند انبار حداکثر ۱۰۰۰ ردیف دارد.");
  return problems;
}

/** Returns null if no cost was entered, undefined if it is invalid. */
function unitCostOf({ unitPrice }: InventoryDocumentItem): string | null | undefined {
  return unitPrice.trim() ? (canonicalDecimal(unitPrice, COST_DECIMALS) ?? undefined) : null;
}

/**
 * Builds the lines. If `build` returns an error text instead of a line, adds the text to `errors`, after the product's
 * name or, if there is none, the line's number.
 */
function linesOf<Line>(
  items: readonly InventoryDocumentItem[],
  errors: string[],
  build: (item: InventoryDocumentItem, index: number) => Line | string,
): Line[] {
  return items.flatMap((item, index) => {
    const line = build(item, index);
    if (typeof line !== "string") return [line];
    const name = item.productName ? `«${item.productName}»` : `ردیف ${index + 1}`;
    errors.push(`${name}: ${line}`);
    return [];
  });
}
