import { useRouter } from "expo-router";
import { useEffect, useState } from "react";
import { isRefused } from "@/core/http/reply";
import { logError, logWarning } from "@/core/log";
import { replaceWithLanding } from "@/core/navigation/landing";
import { track } from "@/core/reports/analytics";
import { useAuthStore } from "@/core/session/auth-store";
import { onboardingService } from "@/core/session/onboarding-service";
import { getStoredAuthToken } from "@/core/session/token-storage";
import type { tradeSignupFields } from "@/domain/sandbox/sandbox-model";
import { SHOP_START_LIMITS } from "@/domain/storefront/shop-start-limits";
import { MadeOnce } from "@/records/made-once";
import { useScreenSubmit } from "@/ui/form/use-screen-submit";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { enterNewShop, newShopNotice } from "./enter-new-shop";

/** Long enough to read the notice before the app moves on. */
const WELCOME_MS = 1500;

const readToken = () =>
  getStoredAuthToken().catch((error) => {
    logWarning("The stored session could not be read:", error);
    return useAuthStore.getState().token;
  });

type NewShop = {
  name: string;
  address: string;
  trade: NonNullable<ReturnType<typeof tradeSignupFields>>;
  description: string;
};

type Registration = { session: string; shop: NewShop };

const newShopOnce = () =>
  new MadeOnce({
    find: async ({ session, shop }: Registration) => {
      const { payload: profile } = await onboardingService.getProfile(session);
      const businesses = profile?.businesses ?? [];
      return businesses.map(({ business }) => business).filter(({ slug }) => slug === shop.address);
    },
    send: ({ session, shop: { name, address, trade, description } }) =>
      onboardingService.registerShop(
        session,
        name,
        address,
        trade,
        description.trim().slice(0, SHOP_START_LIMITS.descriptionLength),
      ),
    change: async (business) => {
      const { currentSandbox } = business;
      const sandbox = currentSandbox?.active ? { sandbox: currentSandbox, liveBusiness: business } : null;
      return { payload: { business, sandbox }, message: "", sent: {} };
    },
  });

/** Registers the shop once, and moves into it. */
export function useShopRegistration() {
  const router = useRouter();
  const [token, setToken] = useState<string | null>(null);
  const [isRegistered, setRegistered] = useState(false);
  const [sentAddress, setSentAddress] = useState<string | null>(null);
  const [once] = useState(newShopOnce);

  const refuse = (title: string, text: string) => {
    haptic.error();
    Toast.show({ type: "error", text1: title, text2: text });
  };
  const returnToSignIn = () => {
    Toast.show({ type: "error", text1: "ورودت پیدا نشد", text2: "دوباره وارد شو." });
    router.replace("/onboarding");
  };

  // biome-ignore lint/correctness/useExhaustiveDependencies: read once, when the screen opens
  useEffect(() => {
    void readToken().then((stored) => (stored ? setToken(stored) : returnToSignIn()));
  }, []);

  const { submit: register, isSubmitting } = useScreenSubmit(async (shop: NewShop) => {
    const session = await readToken();
    if (!session) return returnToSignIn();
    setSentAddress(shop.address);
    const reply = await once.make({ session, shop }).catch((failure: Error) => {
      if (isRefused(failure)) setSentAddress(null);
      refuse("فروشگاه ساخته نشد", failure.message);
    });
    if (!reply) return;

    setRegistered(true);
    track("onboarding_business_created", { business_type: shop.trade.tradeKey });
    try {
      await enterNewShop(reply.payload, session);
      haptic.success();
      Toast.show({ type: "success", text1: "خوش آمدی", text2: newShopNotice(reply.payload, reply.message) });
      await new Promise((resolve) => setTimeout(resolve, WELCOME_MS));
    } catch (error) {
      logError("The new shop could not be entered:", error);
    }
    // The screens of another shop may lie below this one.
    replaceWithLanding();
  });

  // The form keeps still until it has gone.
  return { token, register, sentAddress, isSubmitting: isSubmitting || isRegistered, refuse };
}
