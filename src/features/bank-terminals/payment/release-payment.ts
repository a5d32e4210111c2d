import { within } from "@/core/within";
import type { MobileTerminalService } from "../service";
import { isUncertain, isWithoutMoney } from "./payment-summary";

type ReleasingService = Pick<
  MobileTerminalService,
  "workflow" | "pendingAttempts" | "recover" | "cancel" | "cancelCreation"
>;

const PATIENCE_MS = 10_000;

/** By workflow id: resolves when closing the checkout has succeeded or failed, or after `PATIENCE_MS` if it hangs. */
const releases = new Map<string, Promise<void>>();

/** Cancels a checkout for which no card has paid. */
export const releaseTerminalPayment = (service: ReleasingService, workflowId: string): Promise<void> =>
  endCheckout(workflowId, () => giveUpCheckout(service, workflowId));

/**
 * Closes a checkout by calling `end`. Screens wait for `afterRelease` before they reopen a checkout, or it could be
 * closed while the user continues with it.
 */
export function endCheckout(workflowId: string, end: () => Promise<void>): Promise<void> {
  const release = end();
  const isOver = release.catch(() => {});
  releases.set(
    workflowId,
    within(PATIENCE_MS, isOver, () => {}),
  );
  return release;
}

export const afterRelease = (workflowId: string) => releases.get(workflowId);

/**
 * Cancels a checkout for which no card has paid. Only call this from the `end` function of `endCheckout`, so that
 * `afterRelease` waits for everything that `end` does.
 */
export async function giveUpCheckout(service: ReleasingService, workflowId: string) {
  const checkoutId = (await service.workflow(workflowId))?.checkout?.id;
  const pending = async () =>
    (await service.pendingAttempts()).filter(({ intent }) => intent.checkoutId === checkoutId);
  // If an outcome stays unknown, this function throws an error that tells the user how to proceed.
  for (const { bankState, intent } of await pending())
    if (isUncertain(bankState)) await service.recover(intent.attemptId);
  for (const { bankState, intent } of await pending()) {
    if (!isWithoutMoney(bankState)) throw new Error("ابتدا نتیجه پرداخت قبلی را بررسی کنید");
    if (bankState === "DECLINED") await service.recover(intent.attemptId);
    else await service.cancel(intent.attemptId);
  }
  await service.cancelCreation(workflowId);
}
