import AsyncStorage from "@react-native-async-storage/async-storage";
import { useRouter } from "expo-router";
import { useState } from "react";
import { queryClient } from "@/core/query-client";
import { useBusinessId } from "@/core/session/business-store";
import { formatOrderNumber } from "@/domain/orders/order-number";
import { exchangeSlot, forgetSaleCommandKey, saleSlot } from "@/features/orders/command-keys";
import { refreshKeys } from "@/features/orders/refresh";
import { useScreenSubmit } from "@/ui/form/use-screen-submit";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { isUnderWay } from "../command-under-way";
import { hasSavedSaleDraft, saleDraftKeyFor, saleDraftPersistence } from "../draft";
import { linesSoldByUnansweredExchange } from "../exchange/cancel-exchange";
import { selectIsOrderDirty, useSellFlowStore } from "../store";
import { productNameOf } from "./returned-lines";
import type { ReturnForm } from "./use-return-form";

/**
 * `begin` starts a sale in which the returned items are exchanged for other products. If a sale in progress, or the
 * typed reason or description, would be lost, `begin` only asks the user. If they confirm, `start` starts the sale.
 */
export function useExchangeStart({ info, order, isOrderLoading, isPaid, fields, refund }: ReturnForm) {
  const { lines, computed, amount } = refund;
  const router = useRouter();
  const businessId = useBusinessId();
  const [isAsking, setIsAsking] = useState(false);
  const [question, setQuestion] = useState("");

  function start() {
    if (!order?.salesInvoiceId || !order.branchId) return;
    const exchanged = lines.flatMap(({ item, quantity }) => {
      const { lineId, variantId, returnedQuantity } = item;
      const name = productNameOf(item) ?? "کالا";
      return lineId ? [{ lineId, variantId, name, quantity, returnedBefore: returnedQuantity }] : [];
    });
    if (exchanged.length < lines.length)
      return refuse("ردیف‌های این فاکتور شناسهٔ تازه ندارند؛ مرجوعی و فروش را جدا ثبت کنید.");
    const isStarted = useSellFlowStore.getState().startExchange(
      {
        originOrderId: info.id,
        originInvoiceId: order.salesInvoiceId,
        originNumber: formatOrderNumber(info.orderNumber),
        branchId: order.branchId,
        customerId: info.customer?.id ?? null,
        lines: exchanged,
      },
      businessId,
    );
    if (!isStarted) return refuse("پرداخت کارتخوان فروش جاری باز است؛ اول آن را تمام کنید.");
    // The exchange has replaced the sale in progress. Delete that sale's draft too, or it would be restored later.
    saleDraftPersistence.clear(saleDraftKeyFor(businessId)).catch(() => {});
    haptic.impact();
    router.push("/order");
  }

  const { submit: begin } = useScreenSubmit(async () => {
    // Once the previous sale is recorded, the cart is emptied. That would also remove the items of a new exchange.
    if (isUnderWay(saleSlot(businessId)))
      return refuse("فروش قبلی هنوز در حال ثبت است؛ چند لحظه بعد دوباره بزنید.");
    if (lines.length === 0) {
      haptic.warning();
      return Toast.show({ type: "error", text1: "خطا", text2: "کالاهای برگشتی را انتخاب کنید" });
    }
    if (isOrderLoading) {
      haptic.selection();
      return Toast.show({ type: "info", text1: "یک لحظه", text2: "اطلاعات فاکتور در حال دریافت است" });
    }
    if (!order?.salesInvoiceId)
      return refuse("تعویض فقط برای فاکتورهای ثبت‌شده با هستهٔ فروش تازه است؛ مرجوعی و فروش را جدا ثبت کنید.");
    // The installment contract would continue, and the new items would be a separate debt next to it.
    if (order.installmentApprovedAt && !isPaid)
      return refuse("این سفارش اقساطی است؛ مرجوعی و فروش را جدا ثبت کنید.");
    const sold = await linesSoldByUnansweredExchange(businessId);
    if (sold === null) return;
    if (sold.length > 0) {
      // If the user starts again after reading the message below, they mean a new exchange, so forget the recorded one.
      forgetSaleCommandKey(exchangeSlot(businessId));
      void refreshKeys(queryClient);
      return refuse("تعویض قبلی ثبت شده است. فقط اگر کالای دیگری برگشته است دوباره شروع کنید.");
    }
    if (Math.abs(amount - computed) >= 1)
      return refuse(
        "کالای برگشتی در تعویض به مبلغ فاکتور حساب می‌شود. برای مبلغ دیگر، مرجوعی و فروش را جدا ثبت کنید.",
      );
    const isBusy =
      selectIsOrderDirty(useSellFlowStore.getState()) || (await hasSavedSaleDraft(AsyncStorage, businessId));
    const isNoted = fields.reason.trim() !== "" || fields.description.trim() !== "";
    if (!isBusy && !isNoted) return start();
    setQuestion([isNoted && NOTES_ARE_LOST, isBusy && SALE_IS_LOST].filter(Boolean).join(" "));
    setIsAsking(true);
  });

  return { begin, start, isAsking, setIsAsking, question };
}

const NOTES_ARE_LOST =
  "دلیل و توضیحات در تعویض ذخیره نمی‌شود؛ برای ماندن آن‌ها، مرجوعی و فروش را جدا ثبت کنید.";
const SALE_IS_LOST = "فروشی که در حال ثبت است پاک می‌شود و کالاهای تعویض جای آن را می‌گیرند. ادامه می‌دهید؟";

function refuse(reason: string) {
  haptic.warning();
  Toast.show({ type: "info", text1: "تعویض ممکن نیست", text2: reason });
}
