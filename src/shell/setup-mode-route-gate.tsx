import { router, usePathname } from "expo-router";
import { StackActions } from "expo-router/react-navigation";
import { type ReactNode, useEffect } from "react";
import { useSetupChatId, useSetupGate } from "@/core/access/setup-mode-store";
import { useAuth } from "@/core/session/auth-store";
import { useBusinessRestored } from "@/core/session/business-store";
import { useCurrentBusiness } from "@/core/session/current-business";
import { shopStartSession } from "@/core/session/shop-start-session";
import { enterableSandboxOf } from "@/domain/sandbox/businesses";
import { AppLoadingScreen } from "@/ui/app-loading-screen";

const SETUP_MODE_ROUTES = new Set(["index", "onboarding", "setup-chat", "capture"]);

type ScreenNavigation = {
  isFocused: () => boolean;
  dispatch: (action: ReturnType<typeof StackActions.replace>) => void;
};

/**
 * While a shop is being set up, redirects all screens that are not part of the setup to the setup chat. If the shop has
 * a practice copy that the user should enter first, redirects to the landing screen, which enters it.
 */
export function SetupModeRouteGate({
  routeName,
  navigation,
  children,
}: {
  routeName: string;
  navigation: ScreenNavigation;
  children: ReactNode;
}) {
  const gate = useSetupGate();
  const { loading } = useAuth();
  const isRestored = useBusinessRestored();
  const setupChatId = useSetupChatId();
  const pathname = usePathname();
  const business = useCurrentBusiness();

  const sandboxFirst =
    business !== null &&
    enterableSandboxOf(business) !== null &&
    !shopStartSession.isLiveSettled(business.id);
  const free = SETUP_MODE_ROUTES.has(routeName);
  const isSetupChat = routeName === "chat" && setupChatId !== null && pathname === `/chat/${setupChatId}`;
  const liesBehind = routeName === "chat" && !pathname.startsWith("/chat");
  const hold = gate === "setup" && !free && !isSetupChat && !liesBehind;
  // Show the loading screen until the session, the business and its setup status are known. Otherwise a route folder
  // could be rendered and then unmounted again, and its navigator would forget which screen was open.
  const wait = !free && (loading || !isRestored || gate === "pending");

  // biome-ignore lint/correctness/useExhaustiveDependencies: when the path changes, this screen may have become focused
  useEffect(() => {
    if (!hold || !navigation.isFocused()) return;
    if (sandboxFirst) navigation.dispatch(StackActions.replace("index"));
    else router.replace("/setup-chat");
  }, [hold, navigation, pathname, sandboxFirst]);

  return hold || wait ? <AppLoadingScreen branded /> : children;
}
