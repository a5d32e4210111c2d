import { useState } from "react";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { useIsMounted } from "@/ui/use-is-mounted";
import { shopStartApi } from "../shop-start-api";

export type Place = "web" | "phone";

/**
 * Lets the user choose where to continue, and tells the server. If the request fails, "phone" goes home anyway, while
 * "web" shows an error.
 */
export function useContinueChoice(goHome: () => void) {
  const [choice, setChoice] = useState<Place | null>(null);
  const [isOnWeb, setOnWeb] = useState(false);
  const isMounted = useIsMounted();

  const { submit: goOn } = useSubmitOnce(async (place: Place) => {
    haptic.impact();
    setChoice(place);
    const failure = await shopStartApi.continueOn(place).then(
      () => null,
      (error: Error) => error,
    );
    // If the user has left this screen meanwhile, a late reply must not navigate.
    if (!isMounted()) return;
    setChoice(null);
    if (place === "phone") return goHome();
    if (!failure) return setOnWeb(true);
    haptic.error();
    Toast.show({ type: "error", text1: "انجام نشد", text2: failure.message || "یک بار دیگر امتحان کن." });
  });
  return { choice, isOnWeb, goOn };
}
