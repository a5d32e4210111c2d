import { writeServerOverride } from "@/core/http/server-address";
import { updatesModule } from "@/core/reports/native-modules";
import { isAuthenticatedNow, useAuthStore } from "@/core/session/auth-store";
import { clearAuthSession } from "@/core/session/token-storage";

/**
 * Switches to another server and restarts the app. Returns false if the user has to restart it. First clears the
 * session, even that of an unfinished sign-in, because the new server must not receive its token.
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
