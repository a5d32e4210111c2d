import { useAccessStore } from "@/core/access/access-store";
import { useSetupModeStore } from "@/core/access/setup-mode-store";
import { useAuthStore } from "@/core/session/auth-store";
import { useBusinessStore } from "@/core/session/business-store";
import { whenRestored } from "@/core/storage";

/**
 * Reads the session, the business and its rights while the fonts are on their way. The first screen then knows where
 * the user belongs, and no gate has to show that it waits.
 */
export async function restoreLastStart() {
  await Promise.all([
    useAuthStore.getState().loadAuthState(),
    ...[useBusinessStore, useAccessStore, useSetupModeStore].map(whenRestored),
  ]);
}
