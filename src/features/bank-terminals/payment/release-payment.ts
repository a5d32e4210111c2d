import { within } from "@/core/within";
import type { MobileTerminalService } from "../service";
import { isUncertain, isWithoutMoney } from "./payment-summary";

type ReleasingService = Pick<
  MobileTerminalService,
  "workflow" | "pendingAttempts" | "recover" | "cancel" | "cancelCreation"
>;

const PATIENCE_MS = 10_000;

/** By workflow. Nobody waits longer than this for one that hangs. */
const releases = new Map<string, Promise<void>>();

/** Gives up a checkout from which nothing was collected. */
export const releaseTerminalPayment = (service: ReleasingService, workflowId: string): Promise<void> =>
  endCheckout(workflowId, () => giveUp(service, workflowId));

/** Whoever went on with a checkout meanwhile would see it close under their hands: `afterRelease` has them wait. */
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

async function giveUp(service: ReleasingService, workflowId: string) {
  const checkoutId = (await service.workflow(workflowId))?.checkout?.id;
  const pending = async () =>
    (await service.pendingAttempts()).filter(({ intent }) => intent.checkoutId === checkoutId);
  // Where the outcome stays in doubt, this fails with the way to go on.
  for (const { bankState, intent } of await pending())
    if (isUncertain(bankState)) await service.recover(intent.attemptId);
  for (const { bankState, intent } of await pending()) {
    if (!isWithoutMoney(bankState)) throw new Error("ابتدا نتیجه پرداخت قبلی را بررسی کنید");
    if (bankState === "DECLINED") await service.recover(intent.attemptId);
    else await service.cancel(intent.attemptId);
  }
  await service.cancelCreation(workflowId);
}
