import { useEffect, useRef } from "react";
import { useStudioBrandKit } from "../../../brand/api";
import type { SocialSession } from "./social-session";

type BrandSwitch =
  "useBusinessLogo" | "includeBusinessTitle" | "includeBusinessPhone" | "includeBusinessAddress";

/**
 * Returns a function that shows or hides the shop's logo, name, phone number or address on a post. The brand kit sets
 * the initial values, except for a restored draft or if the user has already changed one.
 */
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
