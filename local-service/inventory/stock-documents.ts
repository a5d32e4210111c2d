/*
 * Records stock documents and applies them to stock. A document posted directly is checked, issued
 * and stored in one request, while a count goes from draft to counting, collects counted
 * quantities and is then issued. Both ways end in issue, which gives the numbers, works out the
 * value and moves the stock; cancelling an issued document plays the same moves backwards. Line
 * quantities are signed changes as seen from the document's own branch, and movesOf turns them
 * into the full set of movements.
 */
import { todayIso } from "@/domain/dates/jalali";
import { newStockDocumentId } from "@/domain/documents/stock-document-id";
import type { StockDocumentBody } from "@/domain/inventory/stock-document";
import { STOCK_DOCUMENT_TYPE_LABELS } from "@/domain/inventory/stock-labels";
import { catalogOf } from "../catalog/records";
import { type Ctx, can, type Feature, holds, refusePermission } from "../context";
import { bodyOf, ok, Refusal, textOf } from "../reply";
import type { Place } from "../shop";
import {
  attributesText,
  averageCostOf,
  branchName,
  findVariant,
  moveStock,
  quantityIn,
  titleOf,
} from "./stock";
import { type StockLine, type StockRecord, stockDocumentsOf } from "./stock-records";

/**
 * Keeps sent and stockAtStart out of responses, as they serve only the handlers here. Lines are
 * reduced to a count, and show adds them in full.
 */
const summary = (place: Place, { lines, sent, stockAtStart, ...document }: StockRecord) => ({
  ...document,
  typeLabel: STOCK_DOCUMENT_TYPE_LABELS[document.type],
  branchName: branchName(place, document.branchId),
  targetBranchName: branchName(place, document.targetBranchId),
  value: document.value === null ? null : String(document.value),
  lineCount: lines.length,
});

/**
 * Null stays null so that a quantity not yet counted can be told from a counted "0".
 */
const text = (quantity: number | null) => (quantity === null ? null : String(quantity));

const show = (place: Place, document: StockRecord) => ({
  ...summary(place, document),
  lines: document.lines.map((line, index) => {
    const target = line.targetVariantId ? findVariant(place, line.targetVariantId) : undefined;
    return {
      id: line.id,
      lineNo: index + 1,
      variant: { id: line.variantId, title: titleOf(place, line.variantId) },
      targetVariant: target
        ? { title: titleOf(place, target.variant.id), attributes: attributesText(target.variant) || null }
        : null,
      quantity: text(line.quantity),
      snapshotQuantity: text(line.snapshotQuantity),
      countedQuantity: text(line.countedQuantity),
    };
  }),
});

function find(c: Ctx): StockRecord {
  const document = stockDocumentsOf(c.var).find((one) => one.id === c.req.param("id"));
  if (!document) throw new Refusal("NOT_FOUND", "سند انبار پیدا نشد", 404);
  return document;
}

/**
 * The defaults come first and fields last, so anything the caller passes wins.
 */
const newRecord = (
  fields: Pick<StockRecord, "id" | "type" | "status" | "branchId" | "reason" | "sent" | "lines"> &
    Partial<StockRecord>,
): StockRecord => ({
  number: null,
  targetBranchId: null,
  docDate: todayIso(),
  createdAt: new Date().toISOString(),
  snapshotAt: null,
  value: null,
  journalEntryNumber: null,
  cancelledAt: null,
  cancelEntryNumber: null,
  ...fields,
});

/** The only function here that changes stock. `direction` is 1 to issue a document, -1 to undo it on cancellation. */
function move(place: Place, document: StockRecord, direction: 1 | -1) {
  // A quantity of 0, as on a count line nobody has counted, moves nothing.
  for (const { variantId, at, by } of movesOf(document)) moveStock(place, variantId, at, direction * by);
}

/**
 * A line of -2 takes 2 from its branch. With a target branch, the same variant gains 2 there; with
 * a target variant, that variant gains 2 in the same branch. The sign flip keeps the total
 * quantity unchanged in both cases.
 */
const movesOf = ({ lines, branchId, targetBranchId }: StockRecord) =>
  lines.flatMap(({ variantId, quantity, targetVariantId }) => [
    { variantId, at: branchId, by: quantity },
    ...(targetBranchId ? [{ variantId, at: targetBranchId, by: -quantity }] : []),
    ...(targetVariantId ? [{ variantId: targetVariantId, at: branchId, by: -quantity }] : []),
  ]);

/** Throws if the document cannot be cancelled because some of the stock that it added is already gone. */
function refuseIfGone(place: Place, document: StockRecord) {
  for (const { variantId, at, by } of movesOf(document)) {
    const variant = findVariant(place, variantId)?.variant;
    // Only moves that added stock can fail here, since undoing the others puts stock back. A
    // receipt of 10 cannot be cancelled when 7 are left.
    if (variant && by > 0 && quantityIn(variant, at) < by)
      throw new Refusal("STOCK_INSUFFICIENT", `موجودی «${titleOf(place, variantId)}» کافی نیست`, 409);
  }
}

function issue(place: Place, document: StockRecord) {
  const others = stockDocumentsOf(place);
  // A count is already in the list at this point, but its null number counts as 0. With an empty
  // list, the first document gets number 1 and journal entry 201.
  document.number = Math.max(0, ...others.map((one) => one.number ?? 0)) + 1;
  document.journalEntryNumber = Math.max(200, ...others.map((one) => one.journalEntryNumber ?? 0)) + 1;
  document.status = "ISSUED";
  // Quantities count without their sign: -2 at cost 100 and 3 at cost 50 make 350. A unit cost of
  // 0 is kept; only null falls back to the average cost. This runs before move, so averageCostOf
  // sees the stock as it was before the document.
  document.value = document.lines.reduce((sum, line) => {
    const variant = findVariant(place, line.variantId)?.variant;
    const cost = line.unitCost ?? (variant ? averageCostOf(place, variant) : 0);
    return sum + Math.abs(line.quantity) * cost;
  }, 0);
  move(place, document, 1);
}

/**
 * Makes a line that has not been counted yet, with the branch's present stock as the quantity to
 * compare with.
 */
const lineOfCount = (place: Place, variantId: number, branchId: number): StockLine => {
  const variant = findVariant(place, variantId)?.variant;
  return {
    id: newStockDocumentId(),
    variantId,
    quantity: 0,
    unitCost: null,
    snapshotQuantity: variant ? quantityIn(variant, branchId) : 0,
    countedQuantity: null,
    targetVariantId: null,
  };
};

/**
 * Quantities and costs arrive as text. A null unitCost leaves the cost to be taken from the
 * average when the count is issued.
 */
type CountedLine = { variantId: number; countedQuantity: string; unitCost: string | null };

const mayWrite = can("inventory.documents", "inventory.stock_adjust", "inventory.confirm");

export const stockDocuments: Feature = (app) => {
  app.get("/v0/stock/documents", can("inventory.view"), (c) => {
    const { types, statuses, number, page = "1", pageSize = "30" } = c.req.query();
    const found = stockDocumentsOf(c.var).filter(
      (one) =>
        (!types || types.split(",").includes(one.type)) &&
        (!statuses || statuses.split(",").includes(one.status)) &&
        (!number || one.number === Number(number)),
    );
    // Pages start at 1, so page 2 with a page size of 30 begins at index 30.
    const start = (Number(page) - 1) * Number(pageSize);
    const rows = found.slice(start, start + Number(pageSize)).map((one) => summary(c.var, one));
    return ok(c, { rows, total: found.length, page: Number(page) });
  });

  app.get("/v0/stock/documents/:id", can("inventory.view"), (c) => ok(c, show(c.var, find(c))));

  app.post("/v0/stock/documents", mayWrite, async (c) => {
    const body = (await bodyOf(c)).document as StockDocumentBody;
    // The body's JSON is the fingerprint for repeated requests. The same id with the same text
    // returns the stored document without moving stock again. This must come before the stock
    // check, which a repeat could fail because the first request already took the goods.
    const sent = JSON.stringify(body);
    const known = stockDocumentsOf(c.var).find((one) => one.id === body.id);
    if (known && known.sent !== sent)
      throw new Refusal("STOCK_DOCUMENT_CONFLICT", "سندی با همین شناسه و محتوای دیگری ثبت شده است", 409);
    if (known) return ok(c, { document: show(c.var, known) }, "این سند پیش‌تر ثبت شده بود");

    for (const { variantId, quantity } of body.lines) {
      const variant = findVariant(c.var, variantId)?.variant;
      if (!variant) throw new Refusal("VALIDATION", "یکی از کالاها پیدا نشد");
      // Quantities are signed: -3 with 2 in stock gives -1 and is refused. The loop finishes
      // before issue runs, so a refusal on a later line leaves no earlier line applied.
      if (quantityIn(variant, body.branchId) + Number(quantity) < 0)
        throw new Refusal("STOCK_INSUFFICIENT", `موجودی «${titleOf(c.var, variantId)}» کافی نیست`, 409);
    }
    // status, sent and lines follow the spread, so they replace what the body holds under those
    // names.
    const document = newRecord({
      ...body,
      status: "ISSUED",
      sent,
      lines: body.lines.map((line) => ({
        id: line.id,
        variantId: line.variantId,
        quantity: Number(line.quantity),
        unitCost: line.unitCost === null ? null : Number(line.unitCost),
        snapshotQuantity: null,
        countedQuantity: null,
        targetVariantId: line.targetVariantId ?? null,
      })),
    });
    issue(c.var, document);
    stockDocumentsOf(c.var).unshift(document);
    return ok(c, { document: show(c.var, document) }, "سند انبار ثبت شد.", 201);
  });

  app.post("/v0/stock/documents/:id/cancel", mayWrite, (c) => {
    const document = find(c);
    const isAdjustment = document.type === "WASTE" || document.type === "ADJUSTMENT";
    // The confirm permission covers any type. The stock_adjust permission is enough only for waste
    // and adjustments, so cancelling a count or transfer needs the former.
    if (!holds(c, "inventory.confirm") && !(isAdjustment && holds(c, "inventory.stock_adjust")))
      return refusePermission(c);
    if (document.status === "CANCELLED") throw new Refusal("ALREADY_CANCELLED", "این سند باطل شده است", 409);
    // Remembered before the status changes, because the message at the end depends on it. A count
    // that was not issued has moved no stock, so there is nothing to undo.
    const wasIssued = document.status === "ISSUED";
    if (wasIssued) {
      // Has to come before move, so that a refused cancellation leaves the stock untouched.
      refuseIfGone(c.var, document);
      move(c.var, document, -1);
    }
    document.status = "CANCELLED";
    document.cancelledAt = new Date().toISOString();
    // A document without a journal entry keeps null here; entry 240 would give 241.
    document.cancelEntryNumber = document.journalEntryNumber && document.journalEntryNumber + 1;
    return ok(
      c,
      { document: show(c.var, document) },
      wasIssued ? "سند انبار ابطال شد." : "شمارش کنار گذاشته شد.",
    );
  });

  app.post("/v0/stock/counts", mayWrite, async (c) => {
    const body = await bodyOf(c);
    const id = textOf(body.id);
    let document = stockDocumentsOf(c.var).find((one) => one.id === id);
    // Posting an id that already exists returns that document unchanged, so a repeated request
    // does not create a second count.
    if (!document) {
      const branchId = Number(body.branchId);
      document = newRecord({
        id,
        type: "COUNT",
        status: "DRAFT",
        branchId,
        reason: textOf(body.reason) || null,
        sent: "",
        lines: (body.variantIds as number[]).map((variantId) => lineOfCount(c.var, variantId, branchId)),
      });
      stockDocumentsOf(c.var).unshift(document);
    }
    return ok(c, { document: show(c.var, document) });
  });

  app.post("/v0/stock/counts/:id/start", mayWrite, (c) => {
    const document = find(c);
    document.status = "COUNTING";
    document.snapshotAt = new Date().toISOString();
    const variants = catalogOf(c.var).products.flatMap((product) => product.variants);
    document.stockAtStart = new Map(variants.map((one) => [one.id, quantityIn(one, document.branchId)]));
    return ok(c, { document: show(c.var, document) });
  });

  app.patch("/v0/stock/counts/:id", mayWrite, async (c) => {
    const document = find(c);
    const body = await bodyOf(c);
    if (document.status !== "COUNTING") throw new Refusal("NOT_COUNTING", "این شمارش باز نیست", 409);
    const removed = (body.removeVariantIds ?? []) as number[];
    // Removal comes first, so a variant that is both removed and sent again gets a fresh line.
    document.lines = document.lines.filter((one) => !removed.includes(one.variantId));
    for (const counted of body.lines as CountedLine[]) {
      let line = document.lines.find((one) => one.variantId === counted.variantId);
      if (!line) {
        line = lineOfCount(c.var, counted.variantId, document.branchId);
        // A variant added during the count is compared with the stock at the start, not with the
        // present stock. Sample counts have no stockAtStart and keep the present quantity.
        line.snapshotQuantity = document.stockAtStart?.get(counted.variantId) ?? line.snapshotQuantity;
        document.lines.push(line);
      }
      line.countedQuantity = Number(counted.countedQuantity);
      // Stores the difference, not the counted figure. With 8 at the snapshot and 7 counted, the
      // line is -1; if 2 were sold meanwhile, issuing turns the present 6 into 5 and the sale is
      // kept.
      line.quantity = line.countedQuantity - (line.snapshotQuantity ?? 0);
      line.unitCost = counted.unitCost === null ? null : Number(counted.unitCost);
    }
    return ok(c, { document: show(c.var, document) });
  });

  app.post("/v0/stock/counts/:id/issue", mayWrite, (c) => {
    const document = find(c);
    // Calling this again on an issued count returns the document without moving stock twice.
    if (document.status === "COUNTING") issue(c.var, document);
    return ok(c, { document: show(c.var, document) }, "انبارگردانی ثبت شد.");
  });
};
