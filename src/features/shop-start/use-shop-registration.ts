import { useEffect, useRef, useState } from "react";
import { isRefused } from "@/core/http/reply";
import { logError, logWarning } from "@/core/log";
import { replaceWithLanding, replaceWithOnboarding } from "@/core/navigation/landing";
import { track } from "@/core/reports/analytics";
import { useAuthStore } from "@/core/session/auth-store";
import { useBusinessStore } from "@/core/session/business-store";
import { onboardingService } from "@/core/session/onboarding-service";
import { switchToBusiness } from "@/core/session/switch-business";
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

const NOT_ENTERED = "ورود به فروشگاه تازه انجام نشد. دوباره امتحان کن.";
const madeAtFirst = (name: string) => `فروشگاهت با اطلاعات بار اول ساخته شده است: «${name}»`;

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

/**
 * After a lost reply, the server's session may already be in the new shop. Switches it back to the business that the
 * app still shows, so that nothing is saved in the wrong one. Returns false if that fails.
 */
async function returnToFormerShop() {
  const { currentBusinessId } = useBusinessStore.getState();
  return currentBusinessId === null || (await switchToBusiness(currentBusinessId));
}

const newShopOnce = (isServerShopUnknown: { current: boolean }) =>
  new MadeOnce({
    find: async ({ session, shop }: Registration) => {
      const { payload: profile } = await onboardingService.getProfile(session);
      const businesses = profile?.businesses ?? [];
      return businesses.map(({ business }) => business).filter(({ slug }) => slug === shop.address);
    },
    send: async ({ session, shop: { name, address, trade, description } }) => {
      const text = description.trim().slice(0, SHOP_START_LIMITS.descriptionLength);
      try {
        const reply = await onboardingService.registerShop(session, name, address, trade, text);
        return { shop: reply.payload, notice: newShopNotice(reply.payload, reply.message) };
      } catch (error) {
        if (!isRefused(error)) isServerShopUnknown.current = !(await returnToFormerShop());
        throw error;
      }
    },
    change: async (business, { shop: typed }, { shop: sent }) => {
      const { currentSandbox } = business;
      const sandbox = currentSandbox?.active ? { sandbox: currentSandbox, liveBusiness: business } : null;
      if (!(await switchToBusiness(sandbox?.sandbox.id ?? business.id))) throw new Error(NOT_ENTERED);
      const shop = { business, sandbox };
      const isAsTyped = JSON.stringify(typed) === JSON.stringify(sent);
      return { shop, notice: isAsTyped ? newShopNotice(shop, "") : madeAtFirst(business.name) };
    },
  });

/** Lets the user create a shop, only once even if a reply is lost, and switches the app to it. */
export function useShopRegistration() {
  const [token, setToken] = useState<string | null>(null);
  const [isRegistered, setRegistered] = useState(false);
  const [sentAddress, setSentAddress] = useState<string | null>(null);
  const isServerShopUnknown = useRef(false);
  const [once] = useState(() => newShopOnce(isServerShopUnknown));
  // If the user gives up while it is unknown which business the server's session is in, they have to choose one again.
  useEffect(
    () => () => {
      if (isServerShopUnknown.current) useBusinessStore.getState().clearCurrentBusiness();
    },
    [],
  );

  const refuse = (title: string, text: string) => {
    haptic.error();
    Toast.show({ type: "error", text1: title, text2: text });
  };
  const returnToSignIn = () => {
    Toast.show({ type: "error", text1: "ورودت پیدا نشد", text2: "دوباره وارد شو." });
    replaceWithOnboarding("index");
  };

  // biome-ignore lint/correctness/useExhaustiveDependencies: read once, when the screen opens
  useEffect(() => {
    void readToken().then((stored) => (stored ? setToken(stored) : returnToSignIn()));
  }, []);

  const { submit: register, isSubmitting } = useScreenSubmit(async (shop: NewShop) => {
    const session = await readToken();
    if (!session) return returnToSignIn();
    setSentAddress(shop.address);
    const made = await once.make({ session, shop }).catch((failure: Error) => {
      if (isRefused(failure)) setSentAddress(null);
      refuse("فروشگاه ساخته نشد", failure.message);
    });
    if (!made) return;
    isServerShopUnknown.current = false;

    setRegistered(true);
    track("onboarding_business_created", { business_type: shop.trade.tradeKey });
    try {
      await enterNewShop(made.shop, session);
      haptic.success();
      Toast.show({ type: "success", text1: "خوش آمدی", text2: made.notice });
      await new Promise((resolve) => setTimeout(resolve, WELCOME_MS));
    } catch (error) {
      logError("The new shop could not be entered:", error);
    }
    // Replace all open screens, because those below this one may belong to another shop.
    replaceWithLanding();
  });

  // After a success, the form stays disabled until the screen has closed.
  return { token, register, sentAddress, isSubmitting: isSubmitting || isRegistered, refuse };
}
