import { ApiError, isForbidden, isRefused } from "@/core/http/reply";
import { queryClient } from "@/core/query-client";
import { exchangeSlot, openCommand } from "@/features/orders/command-keys";
import { refreshKeys } from "@/features/orders/refresh";
import { fetchSalesInvoice } from "@/features/orders/sales-documents";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { runUnlessBusy } from "../command-under-way";
import { useSellFlowStore } from "../store";
import type { ExchangeCommand } from "./exchange-plan";

type SoldLine = ExchangeCommand["sale"]["lines"][number];

const quantityIn = (lines: readonly SoldLine[], variantId: number) =>
  lines.reduce((sum, line) => sum + (line.variantId === variantId ? Number(line.quantity) : 0), 0);

/**
 * Whether the error means that the invoice does not exist. After other rejections, such as a busy gateway's, it may
 * exist.
 */
const isMissing = (error: unknown) =>
  error instanceof ApiError && [200, 404].includes(error.status) && isRefused(error) && !isForbidden(error);

/** Finds the new invoice of an exchange that got no reply. Returns null if the exchange was not recorded. */
export const findRecorded = ({ sale }: ExchangeCommand) =>
  fetchSalesInvoice(sale.id).catch((error) => {
    if (isMissing(error)) return null;
    throw error;
  });

/**
 * Returns the lines sold by an exchange that got no reply: an empty list if it was not recorded, or if there is no such
 * exchange. Returns null if the exchange is still in progress. If its result cannot be determined, shows a toast and
 * returns null.
 */
export async function linesSoldByUnansweredExchange(
  businessId: string | null,
): Promise<readonly SoldLine[] | null> {
  const slot = exchangeSlot(businessId);
  const sent = openCommand<ExchangeCommand>(slot)?.value;
  if (!sent) return [];
  try {
    return await runUnlessBusy(slot, async () => ((await findRecorded(sent)) ? sent.sale.lines : []));
  } catch {
    Toast.show({
      type: "error",
      text1: "نتیجهٔ ثبت تعویض معلوم نیست",
      text2: "اینترنت را بررسی کنید و دوباره تلاش کنید.",
    });
    return null;
  }
}

/**
 * Turns the exchange into an ordinary sale of the new products. If the exchange was recorded although its reply was
 * lost, removes the products that it has already sold.
 */
export async function cancelExchange(): Promise<void> {
  haptic.warning();
  const { exchange, draftBusinessId } = useSellFlowStore.getState();
  const sold = await linesSoldByUnansweredExchange(draftBusinessId);
  const sale = useSellFlowStore.getState();
  if (sold === null || sale.exchange !== exchange) return;
  if (sold.length === 0) return sale.cancelExchange();
  const left = sale.items.flatMap((line) => {
    const quantity = Number((line.quantity - quantityIn(sold, line.variantId)).toFixed(3));
    return quantity > 0 ? [{ ...line, quantity }] : [];
  });
  if (left.length > 0) {
    sale.setItems(left);
    sale.setPayments([]);
  } else sale.reset();
  sale.cancelExchange();
  void refreshKeys(queryClient);
  Toast.show({
    type: "info",
    text1: "این تعویض ثبت شده است",
    text2: "کالاهای آن دوباره فروخته نمی‌شوند.",
  });
}
