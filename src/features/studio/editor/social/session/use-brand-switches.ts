import { useEffect, useRef } from "react";
import { useStudioBrandKit } from "../../../brand/api";
import type { SocialSession } from "./social-session";

type BrandSwitch =
  "useBusinessLogo" | "includeBusinessTitle" | "includeBusinessPhone" | "includeBusinessAddress";

/** What of the shop stands on a post: a new one begins as the brand kit says, and what the user switches is its own. */
export function useBrandSwitches({ set }: SocialSession, isFromDraft: boolean) {
  const { data: kit } = useStudioBrandKit();
  const isSettled = useRef(isFromDraft);
  useEffect(() => {
    if (!kit || isSettled.current) return;
    isSettled.current = true;
    set({
      useBusinessLogo: kit.showLogo,
      includeBusinessTitle: kit.showTitle,
      includeBusinessPhone: kit.showPhone,
      includeBusinessAddress: kit.showAddress,
    });
  }, [kit, set]);

  return (flag: BrandSwitch, isOn: boolean) => {
    isSettled.current = true;
    set({ [flag]: isOn });
  };
}
