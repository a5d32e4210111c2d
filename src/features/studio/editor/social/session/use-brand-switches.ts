import { useEffect, useRef } from "react";
import { useStudioBrandKit } from "../../../brand/api";
import type { SocialSession } from "./social-session";

type BrandSwitch =
  "useBusinessLogo" | "includeBusinessTitle" | "includeBusinessPhone" | "includeBusinessAddress";

/**
 * Returns a function that sets whether the post or story shows the shop's logo, name, phone number or address. The
 * initial values come from the brand kit, unless a draft was restored or the user has already changed one of them.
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
