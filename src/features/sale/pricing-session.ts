import { createStore } from "zustand/vanilla";
import { getUserFacingErrorMessage } from "@/core/errors";
import { isInDoubt } from "@/core/http/reply";
import type { DiscountPreview } from "@/domain/orders/discount-preview";
import { buildSaleDiscountRequest, buildSalePricingFingerprint, type SaleDiscountRequest } from "./pricing";
import { type SalePricingQuote, validateSalePricingQuote } from "./pricing-quote";
import {
  applySalePricingError,
  applySalePricingSuccess,
  type SalePricingState,
  startSalePricing,
} from "./pricing-state";
import type { CartLine } from "./sale";
import { currentSalePricingFingerprint, currentSalePricingSnapshot } from "./sale-snapshot";
import { useSellFlowStore } from "./store";

/** Editing counts as finished after this long without a change. */
const PAUSE_MS = 250;
/** A price request that failed but was not rejected, e.g. for lack of a connection, is sent again after this long. */
const RETRY_MS = 3000;

/**
 * Replaces outdated prices in the cart with those that the service charges, except prices that the cashier typed.
 * Customer-group prices are not copied, because they depend on the selected customer.
 */
function takePrices({ lines }: SalePricingQuote) {
  const own = lines.filter(({ customerGroupId }) => customerGroupId === null);
  const prices = new Map(own.map(({ variantId, unitPrice }) => [variantId, unitPrice]));
  const { items, setItems } = useSellFlowStore.getState();
  const priceOf = ({ variantId, unitPrice, priceEdited }: CartLine) =>
    priceEdited ? unitPrice : (prices.get(variantId) ?? unitPrice);
  if (items.every((line) => line.unitPrice === priceOf(line))) return;
  setItems(items.map((line) => ({ ...line, unitPrice: priceOf(line) })));
}

export type PreviewAnswer = { ok: true } | { ok: false; message: string };
const CHANGED: PreviewAnswer = { ok: false, message: "اطلاعات قیمت‌گذاری سفارش تغییر کرده است" };

/**
 * Requests and holds the service's price of the sale in progress. A reply counts only if it answers the latest request
 * and the cart has not changed since.
 */
export function createSalePricing(validate: (request: SaleDiscountRequest) => Promise<DiscountPreview>) {
  const state = createStore<SalePricingState>(() => ({ status: "not_required" }));
  const show = (next: SalePricingState) => state.setState(next, true);
  /** Incremented to invalidate the replies to all earlier requests. */
  let sequence = 0;
  let askedSequence: number | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isWatched = false;

  /**
   * Requests the price now. But if `discountCodes` are not those of the sale, returns an error, and requests the price
   * with the sale's own codes after a pause.
   */
  async function requestPreview(discountCodes?: readonly string[], isRetry = false): Promise<PreviewAnswer> {
    const snapshot = currentSalePricingSnapshot(discountCodes);
    sequence += 1;
    if (snapshot.lines.length === 0) {
      show({ status: "not_required" });
      return { ok: true };
    }
    const fingerprint = buildSalePricingFingerprint(snapshot);
    if (fingerprint !== currentSalePricingFingerprint()) {
      askAfterPause();
      return CHANGED;
    }
    const ownSequence = sequence;
    askedSequence = ownSequence;
    const pending = startSalePricing(fingerprint);
    // Keep showing the error during automatic retries, or it would flicker with each attempt.
    if (!isRetry) show(pending);
    const isOvertaken = () => ownSequence !== sequence || fingerprint !== currentSalePricingFingerprint();
    const response = () => ({
      state: pending,
      currentFingerprint: currentSalePricingFingerprint(),
      responseFingerprint: fingerprint,
    });

    let message: string;
    try {
      const preview = await validate(buildSaleDiscountRequest(snapshot));
      if (isOvertaken()) return CHANGED;
      const answer = validateSalePricingQuote({ snapshot, fingerprint, preview });
      if (answer.ok) {
        show(applySalePricingSuccess({ ...response(), quote: answer.quote }));
        takePrices(answer.quote);
        return { ok: true };
      }
      message = answer.message;
    } catch (error) {
      if (isOvertaken()) return CHANGED;
      message = getUserFacingErrorMessage(error, "خطا در بررسی سفارش");
      if (isInDoubt(error) && isWatched) {
        clearTimeout(timer);
        timer = setTimeout(() => {
          if (ownSequence === sequence) void requestPreview(discountCodes, true);
        }, RETRY_MS);
      }
    }
    show(applySalePricingError({ ...response(), message }));
    return { ok: false, message };
  }

  function askAfterPause() {
    clearTimeout(timer);
    if (useSellFlowStore.getState().items.length === 0) return;
    timer = setTimeout(() => {
      if (askedSequence !== sequence) void requestPreview();
    }, PAUSE_MS);
  }

  /** Prices the sale initially and after each change that affects the price, until the returned function is called. */
  function watch(): () => void {
    isWatched = true;
    let seen = currentSalePricingFingerprint();
    askAfterPause();
    const stopListening = useSellFlowStore.subscribe(({ items }) => {
      const fingerprint = currentSalePricingFingerprint();
      if (fingerprint === seen) return;
      seen = fingerprint;
      sequence += 1;
      show(items.length > 0 ? startSalePricing(fingerprint) : { status: "not_required" });
      askAfterPause();
    });
    return () => {
      stopListening();
      isWatched = false;
      clearTimeout(timer);
      sequence += 1;
    };
  }

  return { state, requestPreview, watch };
}
