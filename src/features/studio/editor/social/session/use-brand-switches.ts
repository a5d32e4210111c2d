import { useEffect, useRef } from "react";
import { useStudioBrandKit } from "../../../brand/api";
import type { SocialSession } from "./social-session";

type BrandSwitch =
  "useBusinessLogo" | "includeBusinessTitle" | "includeBusinessPhone" | "includeBusinessAddress";

/**
 * Returns a function that sets whether the post or story shows the shop's logo, name, phone number or address. Once the
 * brand kit has loaded, its choices are applied, unless a draft was restored or the user has changed any of these.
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
