import type { ReactNode } from "react";
import { analyticsClient } from "./analytics";
import { loadPostHog } from "./posthog";

/** Records screen views, in builds that carry a key for it. */
export function AnalyticsProvider({ children }: { children: ReactNode }) {
  if (!analyticsClient) return children;
  const posthog = loadPostHog();
  if (!posthog) return children;
  const { PostHogProvider } = posthog;
  return (
    <PostHogProvider client={analyticsClient} autocapture={{ captureScreens: true, captureTouches: false }}>
      {children}
    </PostHogProvider>
  );
}
