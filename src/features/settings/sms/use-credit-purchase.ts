/*
 * Runs a credit purchase from the chosen package to the gateway's page and back. Opening the panel
 * or returning to the app checks pending payments, and buying stays closed until that check has
 * loaded them and none is unresolved. A purchase obtains a stored idempotency key, asks the server
 * for a checkout, opens the address and checks again. After each wait that precedes a visible
 * step, the business and user are compared with those at the start.
 */
import AsyncStorage from "@react-native-async-storage/async-storage";
import { openBrowserAsync } from "expo-web-browser";
import { useEffect, useEffectEvent, useState } from "react";
import { getUserFacingErrorMessage } from "@/core/errors";
import { onForeground } from "@/core/on-foreground";
import { useGuideOwner } from "@/core/store-guide";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic } from "@/ui/haptic";
import { checkoutKey } from "./checkout-key";
import {
  useRefreshSmsCredit,
  useSmsCreditCheckout,
  useSmsCreditPurchases,
  useSmsPurchaseOptions,
} from "./credit-api";
import { isSettledCheckout, isUnresolved, type SmsCreditPurchase } from "./credit-records";
import { paymentUrl } from "./payment-url";
import { sameContext, useReconcile } from "./use-reconcile";

const FIRST_CHOICE = 1000;

/** Buying SMS credit: the packages, the earlier purchases, and the payment on the gateway's page in a browser. */
export function useCreditPurchase(enabled: boolean) {
  const { businessId, adminId } = useGuideOwner();
  const options = useSmsPurchaseOptions(enabled);
  const purchases = useSmsCreditPurchases(enabled);
  const { pending, isReconciling, error: passError, reconcilePendingPurchases } = useReconcile();
  const { mutateAsync: checkOut } = useSmsCreditCheckout();
  const refresh = useRefreshSmsCredit();
  const [segments, setSegments] = useState(FIRST_CHOICE);
  const [errorText, setErrorText] = useState("");

  const reconcile = async () => {
    if (await reconcilePendingPurchases()) setErrorText("");
  };
  // As an effect event this calls the latest `reconcile` without being a dependency. As a
  // dependency, the new function of each render would restart the effect and with it the check.
  const reconcileNow = useEffectEvent(() => void reconcile());
  useEffect(() => {
    if (!enabled) return;
    reconcileNow();
    // On Android, `openBrowserAsync` resolves once the gateway's page opens, so check again when the user returns.
    return onForeground(reconcileNow);
  }, [enabled]);

  // An unresolved purchase in either list is enough to block buying, since the two queries may be
  // of different age.
  const hasUnresolved = [...(pending.data?.items ?? []), ...(purchases.data?.items ?? [])].some(isUnresolved);
  const isOpenForSale =
    options.data?.available === true &&
    options.data.canPurchase === true &&
    !hasUnresolved &&
    pending.data !== undefined &&
    !pending.isError;

  /**
   * Starts a purchase and returns the URL of the gateway's page, or null or undefined if the server sends none. Buys
   * nothing and returns null if the business or user changes before the request is sent.
   */
  const begin = async (isSame: () => boolean): Promise<string | null | undefined> => {
    if (!businessId || !adminId) return null;
    const { key, storageKey } = await checkoutKey(businessId, adminId, segments);
    if (!isSame()) return null;
    const { purchase, redirectUrl } = await checkOut({ segments, idempotencyKey: key });
    // The key is removed only after a settled checkout. If `checkOut` throws, this line is not
    // reached, and the next attempt for the same package repeats the key instead of starting a
    // second purchase.
    if (isSettledCheckout(purchase)) await AsyncStorage.removeItem(storageKey);
    return redirectUrl;
  };

  const { submit, isSubmitting: isPaying } = useSubmitOnce(async (resumed?: SmsCreditPurchase) => {
    if (!businessId || !adminId) return;
    const isSame = sameContext();
    setErrorText("");
    haptic.impact();
    try {
      // A resumed purchase skips this test, because being unresolved it would itself make
      // `isOpenForSale` false.
      if (!resumed && !isOpenForSale) return;
      const address = resumed ? resumed.paymentUrl : await begin(isSame);
      if (!isSame()) return;
      // `paymentUrl` throws on an address it does not accept, which ends in the error text below
      // instead of a browser.
      if (address) await openBrowserAsync(paymentUrl(address));
      await reconcile();
    } catch (error) {
      haptic.error();
      if (isSame())
        setErrorText(getUserFacingErrorMessage(error, "شروع پرداخت انجام نشد. دوباره تلاش کنید."));
      // Calling `reconcile` here instead would clear the message just set as soon as its check
      // succeeded.
      await refresh();
    }
  });

  return {
    options,
    purchases,
    segments,
    setSegments,
    hasUnresolved,
    isPaying,
    isReconciling,
    isBusy: isPaying || isReconciling,
    canPay: isOpenForSale && !isPaying && !isReconciling,
    errorText: errorText || (passError ? getUserFacingErrorMessage(passError, "بررسی پرداخت انجام نشد") : ""),
    reconcile: () => void reconcile(),
    // The wrapper drops a press event, which `submit` would otherwise take for a purchase to
    // resume.
    buy: () => void submit(),
    resume: (purchase: SmsCreditPurchase) => void submit(purchase),
  };
}

export type CreditPurchase = ReturnType<typeof useCreditPurchase>;
