import { useState } from "react";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { useIsHere } from "@/ui/use-is-here";
import { shopStartApi } from "../shop-start-api";

export type Place = "web" | "phone";

/** Where the owner goes on. Only the web has to know of it; the phone goes home either way. */
export function useContinueChoice(goHome: () => void) {
  const [choice, setChoice] = useState<Place | null>(null);
  const [isOnWeb, setOnWeb] = useState(false);
  const isHere = useIsHere();

  const { submit: goOn } = useSubmitOnce(async (place: Place) => {
    haptic.impact();
    setChoice(place);
    const failure = await shopStartApi.continueOn(place).then(
      () => null,
      (error: Error) => error,
    );
    // A late answer must not take the user away from where they have gone since.
    if (!isHere()) return;
    setChoice(null);
    if (place === "phone") return goHome();
    if (!failure) return setOnWeb(true);
    haptic.error();
    Toast.show({ type: "error", text1: "انجام نشد", text2: failure.message || "یک بار دیگر امتحان کن." });
  });
  return { choice, isOnWeb, goOn };
}
