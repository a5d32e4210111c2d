/**
 * Parts of the platform that a build may lack. Each is looked up once, at its first use: imported at the top, a
 * missing one would end the whole app.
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
