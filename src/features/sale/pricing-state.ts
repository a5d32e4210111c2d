/*
 * Holds the rules for moving between the states of a sale's price, as pure functions that return
 * the next state and store nothing. A request starts as "pending" under the fingerprint of its
 * cart, and a reply turns it into "ready" or "error" only while that fingerprint still fits. A
 * reply that no longer fits returns the given state object itself, so callers can apply late
 * replies without harm to what is shown.
 */
import type { SalePricingQuote } from "./pricing-quote";

export type SalePricingState =
  | { status: "not_required" }
  | { status: "pending"; fingerprint: string }
  | { status: "ready"; fingerprint: string; quote: SalePricingQuote }
  | { status: "error"; fingerprint: string; message: string };

export function startSalePricing(fingerprint: string): SalePricingState {
  return { status: "pending", fingerprint };
}

/** Returns `state` if it is for the current cart, else "pending". If no price is required, returns "not_required". */
export function effectiveSalePricingState(
  state: SalePricingState,
  fingerprint: string,
  isRequired: boolean,
): SalePricingState {
  if (!isRequired) return { status: "not_required" };
  // A "ready" price for 2 units is thus hidden as soon as the cart holds 3, even before a new
  // request starts.
  return state.status !== "not_required" && state.fingerprint === fingerprint
    ? state
    : startSalePricing(fingerprint);
}

interface PricingResponse {
  state: SalePricingState;
  /** Fingerprint of the cart when the response arrived. */
  currentFingerprint: string;
  responseFingerprint: string;
}

/**
 * The pending request, the reply and the present cart must all carry one fingerprint. A state that
 * is already "ready" or "error" accepts no further reply.
 */
const isAwaited = ({ state, currentFingerprint, responseFingerprint }: PricingResponse) =>
  state.status === "pending" &&
  state.fingerprint === responseFingerprint &&
  responseFingerprint === currentFingerprint;

export function applySalePricingSuccess(
  response: PricingResponse & { quote: SalePricingQuote },
): SalePricingState {
  const { state, responseFingerprint: fingerprint, quote } = response;
  // The quote carries its own fingerprint, which must match too, so a quote built for another cart
  // cannot become "ready".
  return isAwaited(response) && isAcceptedSalePricingCurrent(quote, fingerprint)
    ? { status: "ready", fingerprint, quote }
    : state;
}

export function applySalePricingError(response: PricingResponse & { message: string }): SalePricingState {
  const { state, responseFingerprint: fingerprint, message } = response;
  return isAwaited(response) ? { status: "error", fingerprint, message } : state;
}

export function isAcceptedSalePricingCurrent(quote: SalePricingQuote, fingerprint: string): boolean {
  return quote.fingerprint === fingerprint;
}
