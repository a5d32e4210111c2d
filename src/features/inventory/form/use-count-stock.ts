import { useCallback, useEffect, useRef } from "react";
import { useStore } from "zustand";
import { within } from "@/core/within";
import type { InventoryDocumentItem } from "@/domain/inventory/document-item";
import { faNumber } from "@/domain/text/fa-number";
import { Toast } from "@/ui/toast";
import { branchStockOf } from "../picker/picked-variant";
import { findVariantById } from "../variant-lookup";
import type { InventoryDocumentDraft } from "./document-draft";
import type { DocumentForm } from "./document-form";

/** The delay before the stock is read, so that the user can type further digits first. */
const PAUSE_MS = 300;
/** The delay before a failed read is retried. A connection that was lost briefly may be back by then. */
const SECOND_TRY_MS = 3000;
/** If a read takes longer, its result is not used, as the stock may have changed since the quantity was entered. */
const LIMIT_MS = 10_000;
const SAVE_LIMIT_MS = 30_000;
/**
 * The maximum number of parallel requests for stock. Changing a long document to a count needs one request for every
 * line, which is too many to send at once.
 */
const AT_ONCE = 6;
const NAMES = 3;

/**
 * Reads, for each quantity entered in a count, the system's stock at that moment, and stores it in the line. The shop
 * keeps selling during the count, so only both numbers together show how much is missing.
 */
export function useCountStock(form: DocumentForm) {
  const isAnyDue = useStore(form, (document) => countedLines(document).some(isDue));
  const reading = useRef<Promise<void>>(undefined);
  const named = useRef<ReadonlySet<number>>(new Set());

  const read = useCallback(() => {
    reading.current ??= readStocks(form).finally(() => {
      reading.current = undefined;
    });
    return reading.current;
  }, [form]);

  useEffect(() => {
    if (!isAnyDue) return;
    const timer = setTimeout(read, PAUSE_MS);
    return () => clearTimeout(timer);
  }, [isAnyDue, read]);

  return {
    /** Whether the count can be saved. Asks the user once to recheck products whose stock was not read in time. */
    async isReady() {
      const alreadyAsked = named.current;
      // The user was asked to recheck these quantities, and confirms them by saving again. Clear `hasStockThen`, so
      // that `read` fetches the current stock for them.
      form.setState(({ items }) => ({
        items: items.map((item) =>
          alreadyAsked.has(item.variantId) && !item.hasStockThen
            ? { ...item, hasStockThen: undefined }
            : item,
        ),
      }));
      await within(SAVE_LIMIT_MS, read(), () => {});
      const missed = linesOf(form).filter(({ hasStockThen }) => !hasStockThen);
      named.current = new Set(missed.map(({ variantId }) => variantId));
      const notYetAsked = missed.filter(({ variantId }) => !alreadyAsked.has(variantId));
      if (notYetAsked.length > 0) askToLookAgain(notYetAsked);
      return notYetAsked.length === 0;
    },
  };
}

const linesOf = (form: DocumentForm) => countedLines(form.getState());
const countedLines = ({ documentType, items }: InventoryDocumentDraft) =>
  documentType === "COUNT" ? items : [];

const isDue = ({ hasStockThen }: InventoryDocumentItem) => hasStockThen === undefined;

async function readStocks(form: DocumentForm) {
  const dueLines = () => linesOf(form).filter(isDue);
  for (let due = dueLines(); due.length > 0; due = dueLines()) {
    const { branchId } = form.getState();
    const read = due.slice(0, AT_ONCE).map(async (item) => [item, await withStock(item, branchId)] as const);
    const noted = new Map(await Promise.all(read));
    // A line that was changed during the read is a new object and not in `noted`, so the next round reads its stock.
    form.setState(({ items }) => ({ items: items.map((item) => noted.get(item) ?? item) }));
  }
}

async function withStock(
  item: InventoryDocumentItem,
  branchId: number | null,
): Promise<InventoryDocumentItem> {
  const { variantId: id, barcode, sku, productName: name } = item;
  const find = () => findVariantById({ id, code: barcode || sku || "", name }, branchId);
  const findLater = () => new Promise((done) => setTimeout(done, SECOND_TRY_MS)).then(find);
  try {
    const variant = await within(LIMIT_MS, find().catch(findLater), () => {
      throw new Error("The stock came too late.");
    });
    // If the search does not return the product, its line keeps the stock that it already has.
    const stock = variant ? { branchInventoryQuantity: branchStockOf(variant, branchId) } : {};
    return { ...item, ...stock, hasStockThen: true };
  } catch {
    return { ...item, hasStockThen: false };
  }
}

function askToLookAgain(items: InventoryDocumentItem[]) {
  const names = items
    .slice(0, NAMES)
    .map(({ productName, variantTitle }) => `«${[productName, variantTitle].filter(Boolean).join("، ")}»`);
  const others = items.length > NAMES ? ` و ${faNumber(items.length - NAMES)} کالای دیگر` : "";
  Toast.show({
    type: "warning",
    text1: "یک بار دیگر با قفسه بسنجید",
    text2: `${names.join("، ")}${others}: شاید پس از شمارش فروخته شده باشد. اگر عدد همان تعداد روی قفسه است، دوباره «ثبت» را بزنید.`,
    duration: 10_000,
  });
}
