import { writeServerOverride } from "@/core/http/server-address";
import { updatesModule } from "@/core/reports/native-modules";
import { isAuthenticatedNow, useAuthStore } from "@/core/session/auth-store";
import { clearAuthSession } from "@/core/session/token-storage";

/**
 * Switches the app to another server. Returns false if the app cannot restart itself: the user must restart it.
 * Clears the session first, even that of an unfinished sign-in, or its token would be sent to the new server.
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
