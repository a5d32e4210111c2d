import { useAuthStore } from "@/core/session/auth-store";
import { useBusinessStore } from "@/core/session/business-store";

const whoIsWhere = () =>
  [useBusinessStore.getState().currentBusinessId, useAuthStore.getState().user?.id].join();

/**
 * Remembers the current shop and user. Returns a function that tells whether they are still the same: after a switch,
 * late responses must not enter the cache, and pending messages must not be sent as the new user or shop.
 */
export function rememberOwner(): () => boolean {
  const noted = whoIsWhere();
  return () => whoIsWhere() === noted;
}
