import { getUserFacingErrorMessage } from "@/core/errors";
import { forgetSaleCommandKey } from "@/features/orders/command-keys";
import { useOrderReturnInfo } from "@/features/orders/order-queries";
import { useCreateReturnRequest } from "@/features/orders/order-writes";
import { keyAfterLook } from "@/features/orders/send-once";
import { useScreenSubmit } from "@/ui/form/use-screen-submit";
import { Toast } from "@/ui/toast";
import { carryOutAlone } from "../command-under-way";
import type { ReturnDraft, ReturnFields } from "./return-draft";
import { type ReturnedLine, refundableAmount, returnedCount, returnProblem } from "./returned-lines";

const LEAVE_DELAY_MS = 300;

export const returnSlot = (businessId: string | null, orderId: number) =>
  `return:${businessId ?? ""}:${orderId}`;

type ReturnSubmit = {
  slot: string;
  orderId: number;
  /** Of an order of which more has come back since, the same goods are another return. */
  returnedBefore: number;
  lines: readonly ReturnedLine[];
  fields: ReturnFields;
  /** Only a method that the user can see. */
  refundPaymentMethodId: number | undefined;
  draft: ReturnDraft;
  onDone: () => void;
};

/** Sends the return. After a failure the same contents go out under the same key, so that it is recorded once. */
export function useReturnSubmit(form: ReturnSubmit) {
  const { mutateAsync: createReturn } = useCreateReturnRequest();
  const { refetch } = useOrderReturnInfo(form.orderId);
  return useScreenSubmit(async () => {
    const { slot, returnedBefore, lines, fields, draft } = form;
    const problem = returnProblem(lines, fields.refundAmount);
    if (problem) return Toast.show({ type: "error", text1: "خطا", text2: problem });

    const request = requestOf(form);
    const keySlot = `${slot}:${returnedBefore}`;
    const isRecorded = await carryOutAlone(slot, async () => {
      const commandKey = await keyAfterLook({
        slot: keySlot,
        input: request,
        seen: returnedBefore,
        look: async () => returnedCount((await refetch({ throwOnError: true })).data),
        doneText: "مرجوعی قبلی ثبت شده است. فقط اگر کالای دیگری برگشته است دوباره ثبت کنید.",
      }).catch((error) => {
        Toast.show({ type: "error", text1: "خطا", text2: getUserFacingErrorMessage(error) });
      });
      if (!commandKey) return false;
      try {
        await createReturn({ ...request, commandKey });
      } catch {
        return false;
      }
      forgetSaleCommandKey(keySlot);
      await draft.discard();
      return true;
    });
    if (!isRecorded) return;
    await new Promise((resolve) => setTimeout(resolve, LEAVE_DELAY_MS));
    form.onDone();
  });
}

function requestOf({ orderId, lines, fields, refundPaymentMethodId }: ReturnSubmit) {
  const refundAmount = fields.refundAmount || refundableAmount(lines);
  return {
    saleOrderId: orderId,
    items: lines.map(({ item, quantity }) => ({
      saleOrderItemId: item.id,
      quantity,
      currencyId: item.currencyId,
    })),
    reason: fields.reason.trim() || undefined,
    description: fields.description.trim() || undefined,
    refundAmount: refundAmount > 0 ? refundAmount : undefined,
    refundPaymentMethodId,
  };
}
