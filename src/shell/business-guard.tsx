import { type ReactNode, useEffect, useRef, useState } from "react";
import { replaceWithOnboarding } from "@/core/navigation/landing";
import { useAuth } from "@/core/session/auth-store";
import { useBusinessRestored, useBusinessStore } from "@/core/session/business-store";
import { AppLoadingScreen } from "@/ui/app-loading-screen";

const FIRST_PAUSE_MS = 1000;
const LONGEST_PAUSE_MS = 15000;

/** Stands around the tabs: nobody gets in without a session and a business. */
export function BusinessGuard({ children }: { children: ReactNode }) {
  const { isAuthenticated, loading, token } = useAuth();
  const restored = useBusinessRestored();
  const { currentBusinessId, isLoaded, isLoading, loadBusinesses } = useBusinessStore();
  // From the landing route, or after it, all is known and there is nothing to wait for.
  const [checking, setChecking] = useState(
    !(isAuthenticated && !loading && restored && isLoaded && currentBusinessId),
  );
  const failedLoads = useRef(0);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the end of a load and a new business ask for a new check
  useEffect(() => {
    if (loading || !restored) return;
    let superseded = false;
    const check = async () => {
      // At a start this runs before the router is ready to replace anything.
      await new Promise((resolve) => setTimeout(resolve));
      if (superseded) return;
      if (!isAuthenticated) {
        replaceWithOnboarding("index");
        setChecking(false);
        return;
      }
      if (!isLoaded && token) {
        if (isLoading) return;
        // Each load that fails starts the next one; the pause grows so that a dead line is not hammered.
        if (failedLoads.current > 0) await pause(failedLoads.current);
        if (superseded) return;
        failedLoads.current += 1;
        await loadBusinesses(token);
        if (superseded || !useBusinessStore.getState().isLoaded) return;
      }
      failedLoads.current = 0;
      if (useBusinessStore.getState().currentBusinessId) setChecking(false);
      // This guard goes too: under the choice of a business it would ask for the choice for ever.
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
