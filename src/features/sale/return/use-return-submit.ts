import { useCreateReturnRequest } from "@/features/orders/order-writes";
import { useScreenSubmit } from "@/ui/form/use-screen-submit";
import { Toast } from "@/ui/toast";
import { carryOutAlone } from "../command-under-way";
import type { ReturnDraft, ReturnFields } from "./return-draft";
import { type ReturnedLine, refundableAmount, returnProblem } from "./returned-lines";

const LEAVE_DELAY_MS = 300;

export const returnSlot = (businessId: string | null, orderId: number) =>
  `return:${businessId ?? ""}:${orderId}`;

type ReturnSubmit = {
  slot: string;
  orderId: number;
  returnedBefore: number;
  lines: readonly ReturnedLine[];
  fields: ReturnFields;
  /** Only a method that the user can see. */
  refundPaymentMethodId: number | undefined;
  /** What the customer still owes of the order: the return settles that first. */
  unpaidAmount: number;
  draft: ReturnDraft;
  onDone: () => void;
};

export function useReturnSubmit(form: ReturnSubmit) {
  const { mutateAsync: createReturn } = useCreateReturnRequest();
  return useScreenSubmit(async () => {
    const { slot, lines, fields, draft } = form;
    const problem = returnProblem(lines, fields.refundAmount);
    if (problem) return Toast.show({ type: "error", text1: "خطا", text2: problem });

    const isRecorded = await carryOutAlone(slot, async () => {
      try {
        await createReturn(requestOf(form));
      } catch {
        return false;
      }
      await draft.discard();
      return true;
    });
    if (!isRecorded) return;
    await new Promise((resolve) => setTimeout(resolve, LEAVE_DELAY_MS));
    form.onDone();
  });
}

function requestOf(form: ReturnSubmit) {
  const { orderId, returnedBefore, lines, fields, refundPaymentMethodId, unpaidAmount } = form;
  const refundAmount = fields.refundAmount || refundableAmount(lines);
  return {
    saleOrderId: orderId,
    returnedBefore,
    items: lines.map(({ item, quantity }) => ({
      saleOrderItemId: item.id,
      quantity,
      currencyId: item.currencyId,
    })),
    reason: fields.reason.trim() || undefined,
    description: fields.description.trim() || undefined,
    refundAmount: refundAmount > 0 ? refundAmount : undefined,
    refundPaymentMethodId,
    paysBack: refundPaymentMethodId !== undefined && refundAmount > unpaidAmount,
  };
}
