/**
 * Loads the PostHog library when called, not on import.
 */
export const loadPostHog = (): typeof import("posthog-react-native") | null =>
  require("posthog-react-native");
