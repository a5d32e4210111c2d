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

/** A sale or an order being paid on card terminals, as this phone remembers it. */
export type TerminalCheckoutWorkflow = {
  id: string;
  businessId: string;
  /** Sent unchanged at every repeat. */
  request: TerminalCheckoutRequest;
  state: "CREATING" | "OPEN" | "FINALIZED";
  /** The sale screen has not taken over the outcome yet. */
  completionPending: boolean;
  checkout?: TerminalCheckout;
  /** A refund has begun: the sale must not be posted any more. */
  postingPaused?: boolean;
};

export const isUnfinished = ({ state, completionPending }: TerminalCheckoutWorkflow) =>
  state !== "FINALIZED" || completionPending;

/** Its signal also ends the requests that name none of their own. */
export type CurrentPayment = { isRunning: boolean; signal?: AbortSignal };

/** What the operations of one live service share. */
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

/** After some months there are thousands: only those that name the checkout are read. */
export async function workflowsOfCheckout({ state, businessId }: WorkflowPlace, checkoutId: string) {
  const naming = await state.list<TerminalCheckoutWorkflow>(localStateKeys.workflows(businessId), checkoutId);
  return naming.filter(({ checkout }) => checkout?.id === checkoutId);
}

export const isUsableHere = ({ active, allowedChannels }: BankTerminal) =>
  active && allowedChannels.includes("mobile");
