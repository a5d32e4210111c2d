/**
 * Returns a getter for a native module, which returns null if this build lacks the module. The module is loaded once,
 * on first use, because importing a missing module at the top of a file would crash the app.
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
