/*
 * Applies the rules of a stock document that no single field can check: which head fields a
 * document type needs or forbids, and which sign, cost and target variant its lines may have. The
 * head is checked once, then the lines are walked in order, and the document type sends each line
 * either to the count rules or to the movement rules. Broken rules are reported through
 * contractIssue and checking goes on, so one document can give several issues. The document types
 * come from the module that imports this one; as type-only imports they are erased and cause no
 * cycle at run time.
 */
import type { z } from "zod";
import { checkDocumentRate, contractIssue } from "@/domain/documents/wire";
import type { StockDocument, StockDocumentLine } from "./stock";

type Code = "STOCK_DOCUMENT_FIELDS" | "STOCK_LINE_QUANTITY" | "STOCK_DUPLICATE_LINE";
type Refuse = (code: Code, field: keyof StockDocumentLine, message: string) => void;

export function checkStockDocument(document: StockDocument, context: z.RefinementCtx): void {
  checkHead(document, context);
  // Line ids must be unique in every document type, while the second set is filled only for
  // counts.
  const ids = new Set<string>();
  const counted = new Set<string>();
  for (const [index, line] of document.lines.entries()) {
    // Created anew for each line so that the issue path carries its index: a bad quantity on the
    // third line is reported at lines, 2, quantity.
    const refuse: Refuse = (code, field, message) =>
      contractIssue(context, code, message, ["lines", index, field]);
    // Ties the number to the position, so 1, 2, 4 is refused at the third line, and so are correct
    // numbers in the wrong order.
    if (line.lineNo !== index + 1) {
      refuse("STOCK_DOCUMENT_FIELDS", "lineNo", "شمارهٔ ردیف‌ها باید از ۱ و پشت سر هم باشد.");
    }
    if (ids.has(line.id)) refuse("STOCK_DOCUMENT_FIELDS", "id", "شناسهٔ ردیف تکراری است.");
    ids.add(line.id);

    // Leaves the loop body early, so movements may list the same variant and lot on several lines;
    // only a count must not.
    if (document.type !== "COUNT") {
      checkMovedLine(document.type, line, refuse);
      continue;
    }
    checkCountedLine(line, refuse);
    // A null lot becomes the text "null", so two lines of variant 7 without a lot both give "7
    // null" and count as duplicates.
    const item = `${line.variantId} ${line.lotId}`;
    if (counted.has(item)) {
      refuse("STOCK_DUPLICATE_LINE", "variantId", "هر کالا (و هر سری) در شمارش فقط یک ردیف دارد.");
    }
    counted.add(item);
  }
}

function checkHead(document: StockDocument, context: z.RefinementCtx): void {
  const { type, branchId, targetBranchId, currency, exchangeRate } = document;
  const refuse = (field: keyof StockDocument, message: string) =>
    contractIssue(context, "STOCK_DOCUMENT_FIELDS", message, [field]);
  if (type === "TRANSFER" && (targetBranchId === null || targetBranchId === branchId)) {
    refuse("targetBranchId", "انتقال باید شعبهٔ مقصدِ دیگری داشته باشد.");
  }
  if (type !== "TRANSFER" && targetBranchId !== null) {
    refuse("targetBranchId", "شعبهٔ مقصد فقط برای انتقال است.");
  }
  if (type !== "PURCHASE_RECEIPT" && document.partyId !== null) {
    refuse("partyId", "تأمین‌کننده فقط برای رسید خرید است.");
  }
  // Comparing two booleans covers both mistakes at once: a count without a snapshot time, and a
  // snapshot time on any other type.
  if ((type === "COUNT") !== (document.snapshotAt !== null)) {
    refuse("snapshotAt", "زمان snapshot فقط و حتماً برای شمارش است.");
  }
  if (type === "ADJUSTMENT" && document.reason === null) refuse("reason", "تعدیل انبار دلیل لازم دارد.");
  // The rate is checked against the currency only when there is one. Without a currency the
  // document names no value to convert, so any rate is refused.
  if (currency !== null) checkDocumentRate(context, currency, exchangeRate, ["exchangeRate"]);
  else if (exchangeRate !== null) {
    refuse("exchangeRate", "نرخ تبدیل فقط برای سندی است که ارزش را نام می‌برد.");
  }
}

const ONLY_FOR_RECLASS = "تنوع مقصد فقط برای جابه‌جایی بین تنوع‌ها است.";

function checkCountedLine(line: StockDocumentLine, refuse: Refuse): void {
  const { quantity, snapshotQuantity, countedQuantity } = line;
  if (line.targetVariantId !== null) refuse("STOCK_DOCUMENT_FIELDS", "targetVariantId", ONLY_FOR_RECLASS);
  // The null test comes first because the subtraction below needs both numbers. With 10000n in the
  // system and 8000n counted, quantity must be -2000n.
  if (snapshotQuantity === null || countedQuantity === null) {
    refuse("STOCK_LINE_QUANTITY", "countedQuantity", "ردیف شمارش باید مقدار سیستمی و شمرده‌شده داشته باشد.");
  } else if (quantity !== countedQuantity - snapshotQuantity) {
    refuse("STOCK_LINE_QUANTITY", "quantity", "مقدار ردیف شمارش باید شمرده‌شده منهای سیستمی باشد.");
  }
  // A cost is accepted only for a surplus; a line that matches the system or falls short must
  // leave it null.
  if (line.unitCost !== null && quantity <= 0n) {
    refuse("STOCK_LINE_QUANTITY", "unitCost", "فقط ردیف اضافهٔ شمارش می‌تواند بها داشته باشد.");
  }
}

type MovementType = Exclude<StockDocument["type"], "COUNT">;

/**
 * Record over MovementType makes the compiler demand a direction for each new document type other
 * than COUNT.
 */
const DIRECTIONS: Record<MovementType, "in" | "out" | "both"> = {
  OPENING: "in",
  PURCHASE_RECEIPT: "in",
  ISSUE: "out",
  WASTE: "out",
  TRANSFER: "out",
  RECLASS: "out",
  ADJUSTMENT: "both",
};

function checkMovedLine(type: MovementType, line: StockDocumentLine, refuse: Refuse): void {
  const { quantity, unitCost, variantId, targetVariantId } = line;
  if (line.snapshotQuantity !== null || line.countedQuantity !== null) {
    refuse("STOCK_LINE_QUANTITY", "snapshotQuantity", "مقدار شمارش فقط برای سند شمارش است.");
  }
  if (type !== "RECLASS") {
    if (targetVariantId !== null) refuse("STOCK_DOCUMENT_FIELDS", "targetVariantId", ONLY_FOR_RECLASS);
  } else if (targetVariantId === null) {
    refuse("STOCK_DOCUMENT_FIELDS", "targetVariantId", "ردیف جابه‌جایی بین تنوع‌ها باید تنوع مقصد داشته باشد.");
  } else if (targetVariantId === variantId) {
    refuse("STOCK_DOCUMENT_FIELDS", "targetVariantId", "تنوع مقصد باید با تنوع مبدأ فرق داشته باشد.");
  }

  const direction = DIRECTIONS[type];
  // Zero is handled first, so it gets its own message and no complaint about the sign. For "both",
  // any other quantity passes.
  if (quantity === 0n) refuse("STOCK_LINE_QUANTITY", "quantity", "مقدار ردیف نمی‌تواند صفر باشد.");
  else if (direction === "in" && quantity < 0n) {
    refuse("STOCK_LINE_QUANTITY", "quantity", "مقدار این سند باید مثبت (ورود) باشد.");
  } else if (direction === "out" && quantity > 0n) {
    refuse("STOCK_LINE_QUANTITY", "quantity", "مقدار این سند باید منفی (خروج) باشد.");
  }

  // Opening stock and purchase receipts must have a unit cost, and an adjustment that adds stock may have one.
  // All other stock movements use the weighted average cost.
  if (direction === "in" && unitCost === null) {
    refuse("STOCK_LINE_QUANTITY", "unitCost", "بهای واحد برای افتتاحیه و رسید خرید لازم است.");
  }
  // Example: an ADJUSTMENT of 500n may carry a cost or leave it null, but one of -500n with a cost
  // is refused.
  const mayHaveCost = direction === "in" || (direction === "both" && quantity > 0n);
  if (!mayHaveCost && unitCost !== null) {
    refuse("STOCK_LINE_QUANTITY", "unitCost", "بهای این ردیف از میانگین موزون می‌آید.");
  }
}
