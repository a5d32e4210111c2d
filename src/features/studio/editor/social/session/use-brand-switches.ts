import { useEffect, useRef } from "react";
import { usePermissions } from "@/core/access/permission-checks";
import { useStudioBrandKit, useUpdateStudioBrandKit } from "../../../brand/api";
import type { SocialSession } from "./social-session";
import type { SocialState } from "./social-state";

const IN_KIT = {
  useBusinessLogo: "showLogo",
  includeBusinessTitle: "showTitle",
  includeBusinessPhone: "showPhone",
  includeBusinessAddress: "showAddress",
} as const satisfies Partial<Record<keyof SocialState, string>>;

type BrandSwitch = keyof typeof IN_KIT;

/** What of the shop stands on a post: as the brand kit says, until the user says otherwise. Gives the way to say so. */
export function useBrandSwitches({ set }: SocialSession) {
  const { unknown, can } = usePermissions();
  const update = useUpdateStudioBrandKit();
  const kit = useStudioBrandKit().data;
  const isSettled = useRef(false);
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
    if (unknown || can("studio.manage")) update.mutate({ [IN_KIT[flag]]: isOn });
  };
}
