import type { BankTerminal, TerminalCheckout, TerminalExecutor } from "@/domain/terminals/records";
import type { TerminalLocalState } from "./local-state";
import { localStateKeys } from "./local-state-keys";
import type { MobileCoordinator } from "./mobile-coordinator";
import type { TerminalRequest } from "./request";
import type { MobileBankTerminalRuntime } from "./runtime";

export type TerminalCheckoutRequest = {
  idempotencyKey: string;
  channel: "mobile";
  branchId: number;
} & (
  | { kind: "NEW_SALE"; localSaleId: string; saleIntent: unknown }
  | { kind: "EXISTING_ORDER"; existingOrderId: number }
);

/** This phone's stored record of a sale or an order that is paid on card terminals. */
export type TerminalCheckoutWorkflow = {
  id: string;
  businessId: string;
  /** Sent unchanged on every retry. */
  request: TerminalCheckoutRequest;
  state: "CREATING" | "OPEN" | "FINALIZED";
  /** True for a new sale until the app has processed the checkout's outcome. */
  completionPending: boolean;
  checkout?: TerminalCheckout;
  /** True once a refund has begun. The sale must then no longer become an order. */
  postingPaused?: boolean;
};

export const isUnfinished = ({ state, completionPending }: TerminalCheckoutWorkflow) =>
  state !== "FINALIZED" || completionPending;

/** The payment operation in progress, if any. Its signal also aborts requests without a signal of their own. */
export type CurrentPayment = { isRunning: boolean; signal?: AbortSignal };

/** Shared by all operations of one `MobileTerminalService`. */
export type TerminalServiceContext = {
  businessId: string;
  branchId: number;
  executor: TerminalExecutor;
  request: TerminalRequest;
  state: TerminalLocalState;
  runtime: MobileBankTerminalRuntime;
  mobileCoordinator?: MobileCoordinator;
  payment: CurrentPayment;
};

type WorkflowPlace = Pick<TerminalServiceContext, "state" | "businessId">;

export function listWorkflows({ state, businessId }: WorkflowPlace) {
  return state.list<TerminalCheckoutWorkflow>(localStateKeys.workflows(businessId));
}

/** Parses only workflows that contain the checkout's id, because a phone stores thousands of them in a few months. */
export async function workflowsOfCheckout({ state, businessId }: WorkflowPlace, checkoutId: string) {
  const naming = await state.list<TerminalCheckoutWorkflow>(localStateKeys.workflows(businessId), checkoutId);
  return naming.filter(({ checkout }) => checkout?.id === checkoutId);
}

export const isUsableHere = ({ active, allowedChannels }: BankTerminal) =>
  active && allowedChannels.includes("mobile");
