import { asRecord } from "@/core/errors";
import { type ApiResult, api } from "@/core/http/api";
import type { StockCountPlan } from "@/domain/inventory/stock-document";
import { isOpenCount, type StockDocument } from "./records";
import { payloadOf, StockRequestError } from "./reply";

export type CountRequest = {
  plan: StockCountPlan;
  /** Also keeps what it makes: the next attempt must go on with the same id. */
  newId: () => string;
};

/** Starts the count, or finds the one that an earlier attempt has started. */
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
    throw new StockRequestError("انبارگردانی دوباره ساخته نشد؛ دوباره ثبت کنید.", "STOCK_COUNT_DISCARDED");
  }
  return count.status === "DRAFT" ? documentOf(await api.v0.stock.counts({ id }).start.post()) : count;
}

export async function issueCount({ plan, newId }: CountRequest) {
  const count = await openCount(plan, newId);
  if (count.status === "ISSUED") return { document: count, message: "این انبارگردانی پیش‌تر ثبت شده بود." };

  const path = api.v0.stock.counts({ id: count.id });
  const counted = new Set(plan.variantIds);
  const removeVariantIds = count.lines.map(({ variant }) => variant.id).filter((id) => !counted.has(id));
  payloadOf(
    await path.patch({ lines: plan.lines, ...(removeVariantIds.length > 0 ? { removeVariantIds } : {}) }),
  );
  const result = await path.issue.post();
  const message = asRecord(result.data)?.message;
  return { document: documentOf(result), message: typeof message === "string" ? message : "" };
}

/** Gives up a count that has not moved stock yet. Never fails: what is left open can be given up later. */
export async function discardStartedCount(id: string): Promise<"discarded" | "kept"> {
  try {
    const document = payloadOf(await api.v0.stock.documents({ id }).get()) as StockDocument;
    if (!isOpenCount(document)) return "kept";
    payloadOf(await api.v0.stock.documents({ id }).cancel.post({ reason: null }));
    return "discarded";
  } catch {
    return "kept";
  }
}

const documentOf = (result: ApiResult<unknown>) =>
  (payloadOf(result) as { document: StockDocument }).document;
