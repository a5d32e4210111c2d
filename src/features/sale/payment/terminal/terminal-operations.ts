import type { QueryClient } from "@tanstack/react-query";
import { createStore } from "zustand/vanilla";
import { within } from "@/core/within";
import { waitForTerminalOperation } from "@/features/bank-terminals/operation-signal";
import type { TerminalPaymentContext } from "@/features/bank-terminals/payment/payment-controller";

type OperationState = {
  isRunning: boolean;
  /** Whether the user can still stop the running operation. False once the operation has called `commit`. */
  canStop: boolean;
  isCancelling: boolean;
  notice: string | null;
  error: unknown;
  /**
   * What the running or last operation is about. Null if there was none yet, or if it was started without a `context`,
   * e.g. to complete the sale.
   */
  context: TerminalPaymentContext | null;
};

const IDLE: OperationState = {
  isRunning: false,
  canStop: false,
  isCancelling: false,
  notice: null,
  error: null,
  context: null,
};

export type Operation = {
  signal: AbortSignal;
  /** Marks the point of no return: from here on, the operation can no longer be stopped. */
  commit: () => void;
};

/** How long to wait after a cancel. A terminal answers immediately, unless the bank is already processing the card. */
const CANCEL_ANSWER_MS = 10_000;

type RunOptions = { canStop?: boolean; context?: TerminalPaymentContext };

/** Query key of the sale's checkout, which is polled while no operation is running. */
export const checkoutQueryKey = (businessId: string | null) => [
  "bank-terminals",
  businessId,
  "order-payment",
];

/**
 * Creates the functions that run operations on a sale's card payment. Only one operation runs at a time, and none while
 * the sale's checkout is being read.
 */
export function createTerminalOperations(client: QueryClient, businessId: string | null) {
  const state = createStore<OperationState>(() => IDLE);
  let current: { controller: AbortController; ended: Promise<void> } | undefined;
  let reading: Promise<unknown> = Promise.resolve();

  const refresh = () =>
    client.invalidateQueries({ queryKey: ["bank-terminals", businessId] }).catch(() => {});

  function read<T>(result: Promise<T>): Promise<T> {
    reading = result.catch(() => {});
    return result;
  }

  /** Returns true if the work has completed, false if it failed, was stopped or could not start. */
  async function run(
    work: (operation: Operation) => Promise<unknown>,
    { canStop = false, context }: RunOptions = {},
  ): Promise<boolean> {
    const { isRunning, isCancelling } = state.getState();
    if (isRunning || isCancelling) return false;
    const controller = new AbortController();
    const { signal } = controller;
    let end = () => {};
    const ended = new Promise<void>((resolve) => {
      end = resolve;
    });
    current = { controller, ended };
    state.setState({ isRunning: true, canStop, notice: null, error: null, context: context ?? null });
    try {
      await waitForTerminalOperation(reading, signal);
      await work({ signal, commit: () => state.setState({ canStop: false }) });
      // A failed cancel may have set an error meanwhile, which no longer matters now that the work has completed.
      state.setState({ error: null });
      return !signal.aborted;
    } catch (error) {
      if (!signal.aborted) state.setState({ error });
      return false;
    } finally {
      state.setState({ isRunning: false, canStop: false });
      end();
      void refresh();
    }
  }

  /**
   * Stops the running operation, if any, and then releases the checkout. But if a terminal is waiting for a card, only
   * tells the terminal to cancel and waits for its answer, because a terminal that just loses the connection would
   * still charge the card. If cancelling fails, the next call closes the connection anyway.
   */
  async function cancel(
    release: () => Promise<void>,
    stopTerminal: () => Promise<boolean>,
  ): Promise<boolean> {
    const { isRunning, canStop, isCancelling, error } = state.getState();
    if (isCancelling || (isRunning && !canStop)) return false;
    state.setState({ isCancelling: true, error: null });
    try {
      if (isRunning && !error && (await stopTerminal())) {
        // Do not release the checkout here, because the card may have been charged after all. The terminal's answer is
        // settled automatically, like any other payment outcome, even if it arrives after this timeout.
        await within(CANCEL_ANSWER_MS, Promise.resolve(current?.ended), () => {
          throw new Error(
            "کارتخوان هنوز پاسخ نداده است. اگر مشتری کارت کشیده، صبر کنید؛ با «لغو» دوباره، نتیجهٔ پرداخت نامشخص می‌ماند.",
          );
        });
        return true;
      }
      current?.controller.abort();
      await client.cancelQueries({ queryKey: checkoutQueryKey(businessId) });
      await Promise.all([current?.ended, reading]);
      await release();
      state.setState({ notice: "درخواست لغو شد؛ دوباره تلاش کنید یا روش پرداخت دیگری انتخاب کنید." });
      return true;
    } catch (error) {
      state.setState({ error });
      return false;
    } finally {
      state.setState({ isCancelling: false });
      void refresh();
    }
  }

  return { state, read, run, cancel, tell: (notice: string) => state.setState({ notice }) };
}
