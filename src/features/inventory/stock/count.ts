import { type ApiResult, api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { anything, record } from "@/core/http/shape";
import { type CountedLine, countedAtStart, type StockCountPlan } from "@/domain/inventory/stock-document";
import { isOpenCount, readIssued, readStockDocument, type StockDocument } from "./records";

const FAILED = "خطای نامشخص";
const readCount = record<{ document: StockDocument }>({ document: readStockDocument });

export type CountRequest = {
  plan: StockCountPlan;
  /**
   * Creates a new id and stores it in the form, so that the next attempt uses the same id. Throws if the user first has
   * to agree to a new count.
   */
  newId: () => string;
};

/** Starts the count, or returns it if an earlier attempt has started it. If it was cancelled, starts a new one. */
export async function openCount(plan: StockCountPlan, newId: () => string): Promise<StockDocument> {
  const { branchId, reason, variantIds } = plan;
  const open = async (id: string) =>
    documentOf(await api.v0.stock.counts.post({ id, branchId, reason, variantIds }));

  let id = plan.id;
  let count = await open(id);
  if (count.status === "CANCELLED") {
    id = newId();
    count = await open(id);
  }
  if (count.status === "CANCELLED") {
    newId();
    throw new Error("انبارگردانی دوباره ساخته نشد؛ دوباره ثبت کنید.");
  }
  return count.status === "DRAFT" ? documentOf(await api.v0.stock.counts({ id }).start.post()) : count;
}

export async function issueCount({ plan, newId }: CountRequest) {
  const count = await openCount(plan, newId);
  if (count.status === "ISSUED") return { document: count, message: "این انبارگردانی پیش‌تر ثبت شده بود." };

  const path = api.v0.stock.counts({ id: count.id });
  const counted = new Set(plan.variantIds);
  const removeVariantIds = count.lines.map(({ variant }) => variant.id).filter((id) => !counted.has(id));
  const write = async (lines: CountedLine[], more = {}) => {
    const sent = lines.map(({ stockThen, ...line }) => line);
    readReply(await path.patch({ lines: sent, ...more }), FAILED, anything);
  };
  await write(plan.lines, removeVariantIds.length > 0 ? { removeVariantIds } : {});
  // Only now does every line have its `snapshotQuantity`, the stock that the service compares the count with.
  const filled = readReply(await api.v0.stock.documents({ id: count.id }).get(), FAILED, readStockDocument);
  const moved = linesToWrite(plan.lines, filled.payload);
  if (moved.length > 0) await write(moved);
  const { payload, message } = readReply(await path.issue.post(), FAILED, readIssued(count.id));
  return { document: payload.document, message };
}

/** Returns the lines whose quantity on the service must be corrected, with the quantity from `countedAtStart`. */
function linesToWrite(lines: CountedLine[], count: StockDocument): CountedLine[] {
  const held = new Map(count.lines.map((line) => [line.variant.id, line]));
  return lines.flatMap((line) => {
    const { snapshotQuantity = null, countedQuantity: written, variant } = held.get(line.variantId) ?? {};
    const countedQuantity = countedAtStart(line, snapshotQuantity === null ? null : Number(snapshotQuantity));
    // More stock has come in since the start of the count than was found on the shelf.
    if (countedQuantity.startsWith("-")) {
      throw new Error(
        `موجودی «${variant?.title}» هنگام شمارش زیاد شده است؛ این کالا را از سند بردارید و جداگانه بشمارید.`,
      );
    }
    return Number(written ?? Number.NaN) === Number(countedQuantity) ? [] : [{ ...line, countedQuantity }];
  });
}

/** Cancels a count that has not been issued yet. Never throws: a count that stays open can be cancelled later. */
export async function discardStartedCount(id: string): Promise<"discarded" | "kept"> {
  try {
    const path = api.v0.stock.documents({ id });
    const { payload: document } = readReply(await path.get(), FAILED, record<StockDocument>());
    if (!isOpenCount(document)) return "kept";
    readReply(await path.cancel.post({ reason: null }), FAILED, anything);
    return "discarded";
  } catch {
    return "kept";
  }
}

const documentOf = (result: ApiResult<unknown>) => readReply(result, FAILED, readCount).payload.document;
