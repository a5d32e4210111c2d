/*
 * Sends a return to the service. The refund is checked first, then the request runs in
 * `form.slot`, the draft is discarded, and `onDone` follows after a short delay. If the request
 * fails, the draft is kept and `onDone` is not called.
 */
import { useCreateReturnRequest } from "@/features/orders/order-writes";
import { useScreenSubmit } from "@/ui/form/use-screen-submit";
import { Toast } from "@/ui/toast";
import { runUnlessBusy } from "../command-under-way";
import { returnProblem } from "./returned-lines";
import type { ReturnForm } from "./use-return-form";

const LEAVE_DELAY_MS = 300;

export function useReturnSubmit(form: ReturnForm, onDone: () => void) {
  const { mutateAsync: createReturn } = useCreateReturnRequest();
  return useScreenSubmit(async () => {
    const problem = returnProblem(form.refundToSend.lines, form.fields.refundAmount);
    if (problem) return Toast.show({ type: "error", text1: "خطا", text2: problem });

    const isRecorded = await runUnlessBusy(form.slot, async () => {
      try {
        await createReturn(requestOf(form));
      } catch {
        return false;
      }
      // Stands outside the `try`, so a failed discard is not taken for a failed request.
      await form.draft.discard();
      return true;
    });
    if (!isRecorded) return;
    await new Promise((resolve) => setTimeout(resolve, LEAVE_DELAY_MS));
    onDone();
  });
}

/**
 * Takes the amount from `refundToSend`, not from the typed field. Blank texts and an amount of 0
 * become undefined.
 */
function requestOf({ info, returnedBefore, refundToSend, fields, refundPaymentMethodId }: ReturnForm) {
  const { lines, amount } = refundToSend;
  return {
    saleOrderId: info.id,
    returnedBefore,
    items: lines.map(({ item, quantity }) => ({
      saleOrderItemId: item.id,
      quantity,
      currencyId: item.currencyId,
    })),
    reason: fields.reason.trim() || undefined,
    description: fields.description.trim() || undefined,
    refundAmount: amount > 0 ? amount : undefined,
    refundPaymentMethodId,
  };
}
