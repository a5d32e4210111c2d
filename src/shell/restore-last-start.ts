import { useAccessStore } from "@/core/access/access-store";
import { useSetupModeStore } from "@/core/access/setup-mode-store";
import { useAuthStore } from "@/core/session/auth-store";
import { useBusinessStore } from "@/core/session/business-store";
import { whenRestored } from "@/core/storage";

/**
 * Restores the session, the business and its permissions from storage while the fonts load. The first screen then knows
 * where the user belongs, and no route gate has to show a loading screen.
 */
export async function restoreLastStart() {
  await Promise.all([
    useAuthStore.getState().loadAuthState(),
    ...[useBusinessStore, useAccessStore, useSetupModeStore].map(whenRestored),
  ]);
}
