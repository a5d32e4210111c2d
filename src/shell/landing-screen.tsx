import { useNavigation } from "expo-router";
import { memo, useEffect, useState } from "react";
import { APP_VERSION } from "@/core/app-version";
import { useAuth } from "@/core/session/auth-store";
import { useBusinessRestored, useBusinessStore } from "@/core/session/business-store";
import { decideLanding, onLandingRetry } from "@/features/shop-start/landing-decision";
import { AppLoadingScreen } from "@/ui/app-loading-screen";
import { replaceOwnRoute } from "./replace-own-route";

const LoadingScreen = memo(AppLoadingScreen);

/** The "/" route, at which the app starts: finds out where the user belongs, and replaces itself with that screen. */
export function LandingScreen() {
  const { isAuthenticated, loading, token } = useAuth();
  const restored = useBusinessRestored();
  const isLoaded = useBusinessStore((state) => state.isLoaded);
  const navigation = useNavigation();
  const [retrying, setRetrying] = useState(false);

  useEffect(() => onLandingRetry(() => setRetrying(true)), []);

  useEffect(() => {
    if (loading || !restored) return;
    let superseded = false;
    const leaveFor = (path: string) => {
      if (!superseded) replaceOwnRoute(navigation, path);
    };
    const land = async () => {
      // If the session is already known, this effect runs before the router can replace a screen, so wait a moment.
      await Promise.resolve();
      if (!isAuthenticated) return leaveFor("/onboarding");
      if (!isLoaded && token) await useBusinessStore.getState().loadBusinesses(token);
      if (superseded) return;
      if (useBusinessStore.getState().currentBusinessId) leaveFor(await decideLanding());
      else leaveFor("/onboarding/select-business");
    };
    void land();
    return () => {
      superseded = true;
    };
  }, [isAuthenticated, loading, restored, token, isLoaded, navigation]);

  return (
    <LoadingScreen
      branded
      version={APP_VERSION}
      label={retrying ? "به پارمل وصل نمی‌شوم. دوباره تلاش می‌کنم…" : undefined}
    />
  );
}
