/**
 * For native modules that a build may lack. Each is loaded once, on first use, and null if missing: imported at the top
 * of a file, a missing module would crash the app.
 */
function optional<T>(load: () => T): () => T | null {
  let found: T | null | undefined;
  return () => {
    if (found === undefined) {
      try {
        found = load();
      } catch {
        found = null;
      }
    }
    return found;
  };
}

export const notificationsModule = optional(
  () => require("expo-notifications") as typeof import("expo-notifications"),
);
export const deviceModule = optional(() => require("expo-device") as typeof import("expo-device"));
export const applicationModule = optional(
  () => require("expo-application") as typeof import("expo-application"),
);
export const updatesModule = optional(() => require("expo-updates") as typeof import("expo-updates"));
