import { useAuthStore } from "@/core/session/auth-store";
import { useBusinessStore } from "@/core/session/business-store";

const whoIsWhere = () =>
  [useBusinessStore.getState().currentBusinessId, useAuthStore.getState().user?.id].join();

/**
 * Notes the shop and the user of this moment. What is answered after a switch belongs to nobody's lists any more, and
 * what was still to be sent must not go out in another name.
 */
export function noteBusiness(): () => boolean {
  const noted = whoIsWhere();
  return () => whoIsWhere() === noted;
}
