import { isForbidden, isRefused } from "@/core/http/reply";
import { queryClient } from "@/core/query-client";
import { exchangeSlot, openCommand } from "@/features/orders/command-keys";
import { refreshKeys } from "@/features/orders/refresh";
import { fetchSalesInvoice } from "@/features/orders/sales-documents";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { carryOutAlone } from "../command-under-way";
import { useSellFlowStore } from "../store";
import type { ExchangeCommand } from "./exchange-plan";

/** The new invoice of an exchange that no answer has come to; null when it never got through. */
export const findRecorded = ({ sale }: ExchangeCommand) =>
  fetchSalesInvoice(sale.id).catch((error) => {
    if (isRefused(error) && !isForbidden(error)) return null;
    throw error;
  });

/** Goes on with the new goods as an ordinary sale, unless they turn out to be exchanged already. */
export async function cancelExchange(): Promise<void> {
  haptic.warning();
  const { exchange, draftBusinessId } = useSellFlowStore.getState();
  const slot = exchangeSlot(draftBusinessId);
  const sent = openCommand<ExchangeCommand>(slot);
  let isRecorded: boolean | null = false;
  try {
    if (sent) isRecorded = await carryOutAlone(slot, async () => (await findRecorded(sent.value)) !== null);
  } catch {
    Toast.show({
      type: "error",
      text1: "نتیجهٔ ثبت تعویض معلوم نیست",
      text2: "اینترنت را بررسی کنید و دوباره تلاش کنید.",
    });
    return;
  }
  const sale = useSellFlowStore.getState();
  if (isRecorded === null || sale.exchange !== exchange) return;
  if (!isRecorded) return sale.cancelExchange();
  sale.reset();
  void refreshKeys(queryClient);
  Toast.show({
    type: "info",
    text1: "این تعویض ثبت شده است",
    text2: "کالاهای آن دوباره فروخته نمی‌شوند.",
  });
}
