import { useRef, useState } from "react";
import { replaceWithLanding } from "@/core/navigation/landing";
import { useBusinessStore } from "@/core/session/business-store";
import { currentBusiness, useCurrentBusiness } from "@/core/session/current-business";
import { switchToBusiness } from "@/core/session/switch-business";
import { getStoredAuthToken } from "@/core/session/token-storage";
import { enterableSandboxOf, isSandboxBusiness, liveBusinessIdOf } from "@/domain/sandbox/businesses";
import { useShopStartPhase } from "@/features/shop-start/api";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { openSandboxScreen } from "./open-places";

export const useIsSandbox = () => isSandboxBusiness(useCurrentBusiness());

/** Moves the user between the shop and its practice copy, one move at a time. */
export function useSandboxSwitch() {
  const current = useCurrentBusiness();
  const [busy, setBusy] = useState(false);
  const isMoving = useRef(false);

  const moveTo = async (businessId: string) => {
    if (await switchToBusiness(businessId)) {
      haptic.success();
      replaceWithLanding();
      return true;
    }
    haptic.error();
    Toast.show({
      type: "error",
      text1: "تعویض انجام نشد",
      text2: "اتصال اینترنت را بررسی کنید و دوباره تلاش کنید.",
    });
    return false;
  };

  const once = async <T>(move: () => Promise<T>): Promise<T | false> => {
    if (isMoving.current) return false;
    isMoving.current = true;
    setBusy(true);
    try {
      return await move();
    } finally {
      isMoving.current = false;
      setBusy(false);
    }
  };

  return {
    current,
    isSandbox: isSandboxBusiness(current),
    busy,
    /** "missing" when the shop has no practice copy. */
    enterSandbox: () =>
      once(async () => {
        const target = enterableSandboxOf(currentBusiness()) ?? (await findNewSandbox());
        return target ? moveTo(target.id) : ("missing" as const);
      }),
    leaveSandbox: () =>
      once(async () => {
        const liveId = liveBusinessIdOf(currentBusiness());
        return liveId ? moveTo(liveId) : false;
      }),
  };
}

/** The copy may have been made elsewhere, after this phone last asked for the businesses. */
async function findNewSandbox() {
  const token = await getStoredAuthToken();
  if (!token) return null;
  await useBusinessStore.getState().loadBusinesses(token);
  return enterableSandboxOf(currentBusiness());
}

/** The practice switch of the settings; there is none before the shop is published. */
export function useSandboxToggle() {
  const { current, isSandbox, busy, enterSandbox, leaveSandbox } = useSandboxSwitch();
  const phase = useShopStartPhase();
  return {
    visible: current !== null && phase === "after",
    isSandbox,
    busy,
    setOn: async (on: boolean) => {
      if (on === isSandbox) return;
      if (!on) await leaveSandbox();
      else if ((await enterSandbox()) === "missing") openSandboxScreen();
    },
  };
}
