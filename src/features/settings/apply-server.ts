import { writeServerOverride } from "@/core/http/server-address";
import { updatesModule } from "@/core/reports/native-modules";
import { isAuthenticatedNow, useAuthStore } from "@/core/session/auth-store";
import { clearAuthSession } from "@/core/session/token-storage";

/**
 * Points the app at another server. The session goes first, also one that has only begun: its token would
 * otherwise travel to the new server. True when the app restarts with it.
 */
export async function applyServer(target: string): Promise<boolean> {
  if (isAuthenticatedNow()) await useAuthStore.getState().logout();
  await clearAuthSession();
  writeServerOverride(target);
  return reloadApp();
}

async function reloadApp(): Promise<boolean> {
  try {
    const updates = updatesModule();
    if (!updates?.isEnabled) return false;
    await updates.reloadAsync();
    return true;
  } catch {
    return false;
  }
}
