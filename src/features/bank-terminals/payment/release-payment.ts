import type { MobileTerminalService } from "../service";
import { isWithoutMoney } from "./payment-summary";

type ReleasingService = Pick<
  MobileTerminalService,
  "workflows" | "pendingAttempts" | "recover" | "cancel" | "cancelCreation"
>;

/** Gives up a checkout from which nothing was collected. */
export async function releaseTerminalPayment(service: ReleasingService, workflowId: string) {
  const workflow = (await service.workflows()).find(({ id }) => id === workflowId);
  const checkoutId = workflow?.checkout?.id;
  const attempts = checkoutId
    ? (await service.pendingAttempts()).filter(({ intent }) => intent.checkoutId === checkoutId)
    : [];
  for (const { bankState, intent } of attempts) {
    if (!isWithoutMoney(bankState)) throw new Error("ابتدا نتیجه پرداخت قبلی را بررسی کنید");
    if (bankState === "DECLINED") await service.recover(intent.attemptId);
    else await service.cancel(intent.attemptId);
  }
  await service.cancelCreation(workflowId);
}
