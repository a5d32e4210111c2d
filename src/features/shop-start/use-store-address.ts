/*
 * Holds the text of the address field and checks its normalized form with the server once typing
 * pauses. As long as the user has not typed an address, the text follows the shop's name, and a
 * refused suggestion is replaced with a free alternative, which then goes through the same check.
 * The first edit by the user ends both for good.
 */
import { useQuery } from "@tanstack/react-query";
import { useEffect, useState } from "react";
import { logWarning } from "@/core/log";
import { onboardingService } from "@/core/session/onboarding-service";
import { getSubdomainState } from "@/core/session/subdomain-state";
import {
  isStoreAddressTooLong,
  STORE_ADDRESS_MAX_LENGTH,
  storeAddressAlternatives,
  suggestStoreAddress,
} from "@/domain/storefront/slug";
import { faNumber } from "@/domain/text/fa-number";
import { useDebouncedValue } from "@/ui/use-debounced-value";

const CHECK_PAUSE_MS = 350;

const TOO_LONG_MESSAGE = `آدرس سایت حداکثر ${faNumber(STORE_ADDRESS_MAX_LENGTH)} حرف است؛ کوتاه‌ترش کن.`;

/**
 * The address of the new shop's site, suggested from the shop's name until the user types an address. `sentAddress` is
 * not checked, because after a lost reply, the new shop itself may have it, and the check would report it as taken.
 */
export function useStoreAddress(sentAddress: string | null) {
  const [text, setText] = useState("");
  const [isEdited, setEdited] = useState(false);
  const { normalized, isValid } = getSubdomainState(text);
  const isTooLong = isStoreAddressTooLong(normalized);
  const isCheckable = isValid && !isTooLong && normalized !== sentAddress;

  // An address that cannot be checked becomes an empty one, which disables the query below.
  const checkedAddress = useDebouncedValue(isCheckable ? normalized : "", CHECK_PAUSE_MS);
  const { data } = useQuery({
    queryKey: ["onboarding", "store-address", checkedAddress],
    queryFn: () => checkAvailability(checkedAddress),
    enabled: checkedAddress !== "",
    // Not cached: someone else may take the address at any moment.
    gcTime: 0,
    retry: false,
  });
  // The checked address lags behind the text by 350 ms and the time of the request. Comparing the
  // two keeps an answer for "shop" from being shown once the text says "shop2".
  const verdict = isCheckable && data?.subdomain === normalized ? data : null;
  const isRefused = verdict !== null && (verdict.reserved || !verdict.available);

  // Replaces just suggestions, never an address the user typed.
  useEffect(() => {
    if (isEdited || !isRefused) return;
    let superseded = false;
    findFreeAlternative(normalized, () => superseded)
      .then((free) => free && !superseded && setText(free))
      .catch((error) => logWarning("No other store address found:", error));
    // Runs when the address changes, the user starts typing or the screen closes, so a late result
    // cannot overwrite newer text.
    return () => {
      superseded = true;
    };
  }, [normalized, isEdited, isRefused]);

  return {
    text,
    normalized,
    isEdited,
    isFree: verdict?.available === true,
    error: text.trim() ? addressError(isValid, isTooLong, verdict) : undefined,
    edit: (typed: string) => {
      setEdited(true);
      setText(typed);
    },
    // Can be called at each change of the name; it has no effect after an edit.
    followName: (shopName: string) => {
      if (!isEdited) setText(suggestStoreAddress(shopName));
    },
  };
}

type Verdict = { available: boolean; reserved: boolean };

/**
 * The app's own rules come first, then the server's verdict. A null verdict, as during a check,
 * gives no error.
 */
function addressError(isValid: boolean, isTooLong: boolean, verdict: Verdict | null): string | undefined {
  if (!isValid) return "فقط حروف کوچک انگلیسی، عدد و خط تیره.";
  if (isTooLong) return TOO_LONG_MESSAGE;
  if (verdict?.reserved) return "این آدرس رزرو شده؛ آدرس دیگری بنویس.";
  if (verdict?.available === false) return "این آدرس را قبلاً کسی گرفته؛ آدرس دیگری بنویس.";
}

/**
 * Gives null if the check itself did not succeed, which counts as no verdict rather than as taken.
 * It must not be undefined, which TanStack Query does not accept as data.
 */
async function checkAvailability(address: string) {
  const { success, payload } = await onboardingService.checkSubdomainAvailability(address);
  return success && payload ? payload : null;
}

/**
 * Asks for one candidate at a time and stops at the first free one, so later candidates cost no
 * request. Gives undefined if none is free or the search is superseded.
 */
async function findFreeAlternative(address: string, isSuperseded: () => boolean) {
  for (const candidate of storeAddressAlternatives(address)) {
    if (isSuperseded()) return;
    if ((await checkAvailability(candidate))?.available) return candidate;
  }
}
