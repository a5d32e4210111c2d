import { type ReactNode, useEffect, useRef, useState } from "react";
import { replaceWithOnboarding } from "@/core/navigation/landing";
import { useAuth } from "@/core/session/auth-store";
import { useBusinessRestored, useBusinessStore } from "@/core/session/business-store";
import { AppLoadingScreen } from "@/ui/app-loading-screen";

const FIRST_PAUSE_MS = 1000;
const LONGEST_PAUSE_MS = 15000;

/** Wraps the tabs. Without a session or a current business, opens the sign-in or the business selection instead. */
export function BusinessGuard({ children }: { children: ReactNode }) {
  const { isAuthenticated, loading, token } = useAuth();
  const restored = useBusinessRestored();
  const { currentBusinessId, isLoaded, isLoading, loadBusinesses } = useBusinessStore();
  // If the session and the business are already known, as after the landing screen, show the tabs immediately.
  const [checking, setChecking] = useState(
    !(isAuthenticated && !loading && restored && isLoaded && currentBusinessId),
  );
  const failedLoads = useRef(0);

  // biome-ignore lint/correctness/useExhaustiveDependencies: check again after each load and each change of business
  useEffect(() => {
    if (loading || !restored) return;
    let superseded = false;
    const check = async () => {
      // When the app starts, this effect runs before the router can replace a screen, so wait a moment.
      await new Promise((resolve) => setTimeout(resolve));
      if (superseded) return;
      if (!isAuthenticated) {
        replaceWithOnboarding("index");
        setChecking(false);
        return;
      }
      if (!isLoaded && token) {
        if (isLoading) return;
        // A failed load runs this effect again, and so starts the next load. The growing pause limits the requests.
        if (failedLoads.current > 0) await pause(failedLoads.current);
        if (superseded) return;
        failedLoads.current += 1;
        await loadBusinesses(token);
        if (superseded || !useBusinessStore.getState().isLoaded) return;
      }
      failedLoads.current = 0;
      if (useBusinessStore.getState().currentBusinessId) setChecking(false);
      // Replaces all screens, because a guard below the business selection would open the selection again and again.
      else replaceWithOnboarding("select-business");
    };
    void check();
    return () => {
      superseded = true;
    };
  }, [isAuthenticated, loading, restored, token, isLoaded, isLoading, currentBusinessId]);

  if (checking || loading || (isAuthenticated && !isLoaded)) {
    return <AppLoadingScreen branded label="در حال آماده‌سازی فروشگاه…" />;
  }
  return children;
}

const pause = (failures: number) =>
  new Promise((resolve) =>
    setTimeout(resolve, Math.min(FIRST_PAUSE_MS * 2 ** (failures - 1), LONGEST_PAUSE_MS)),
  );
