import type { ReactNode } from "react";
import { analyticsClient } from "./analytics";

/** Records screen views, in builds that carry a key for it. */
export function AnalyticsProvider({ children }: { children: ReactNode }) {
  if (!analyticsClient) return children;
  const { PostHogProvider } = require("posthog-react-native") as typeof import("posthog-react-native");
  return (
    <PostHogProvider client={analyticsClient} autocapture={{ captureScreens: true, captureTouches: false }}>
      {children}
    </PostHogProvider>
  );
}
