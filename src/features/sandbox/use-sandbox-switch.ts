import { replaceWithLanding } from "@/core/navigation/landing";
import { currentBusiness, useCurrentBusiness } from "@/core/session/current-business";
import { switchToBusiness } from "@/core/session/switch-business";
import { switchRefusal } from "@/core/terminal-guard";
import { enterableSandboxOf, isSandboxBusiness, liveBusinessIdOf } from "@/domain/sandbox/businesses";
import { useShopStartPhase } from "@/features/shop-start/api";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { openSandboxScreen } from "./open-places";
import { reloadBusinesses } from "./reload-businesses";

export const useIsSandbox = () => isSandboxBusiness(useCurrentBusiness());

/** Returns functions that switch between the shop and its practice copy. Calls during a switch do nothing. */
export function useSandboxSwitch() {
  const current = useCurrentBusiness();
  const { submit: once, isSubmitting: busy } = useSubmitOnce((move: () => Promise<boolean | "missing">) =>
    move(),
  );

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
      text2: (await switchRefusal.call(businessId)) ?? "اتصال اینترنت را بررسی کنید و دوباره تلاش کنید.",
    });
    return false;
  };

  return {
    current,
    isSandbox: isSandboxBusiness(current),
    busy,
    /** Resolves to "missing" if the shop has no active practice copy. */
    enterSandbox: () =>
      once(async () => {
        const target = enterableSandboxOf(currentBusiness()) ?? (await findNewSandbox());
        return target ? moveTo(target.id) : "missing";
      }),
    leaveSandbox: () =>
      once(async () => {
        const liveId = liveBusinessIdOf(currentBusiness());
        return liveId ? moveTo(liveId) : false;
      }),
  };
}

/** Reloads the businesses first, because the practice copy may have been created on another device. */
async function findNewSandbox() {
  await reloadBusinesses();
  return enterableSandboxOf(currentBusiness());
}

/** For the switches that turn practice mode on and off. They are hidden until the shop is published. */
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
