import { router } from "expo-router";
import { classifyAdminSessionResponse } from "@/domain/session/classify";
import { requestAccessRefresh } from "../access/refresh-signal";
import { asRecord } from "../errors";
import { logError } from "../log";
import { isOnOnboardingRoute, isScreenOpen } from "../navigation/pathname";
import { getStoredAuthToken } from "../session/token-storage";
import { slot } from "../slot";

/** Filled by the session stores when they load. Importing the stores here would be circular, as they send requests. */
export const endSession = slot<() => Promise<void>>("end the session on this phone");
export const leaveBusiness = slot<() => void>("leave the current business");

let endingSession: Promise<void> | undefined;
let choosingBusiness = false;

/**
 * Reacts to a rejected request: signs out if the session has ended, opens the business selection if no business is
 * selected or the user may not use the app in the selected one, and refreshes the permissions if the user lacks one.
 * Ignores late replies to requests of an earlier session, which say nothing about the current session.
 */
export async function handleAdminSessionResponse(
  { status, body }: { status: number; body: unknown },
  sentToken: string | null,
) {
  if (sentToken !== null && sentToken !== (await getStoredAuthToken())) return;
  const reaction = classifyAdminSessionResponse({ status, body, sentAuthorization: sentToken !== null });
  if (reaction === "logout") await handleUnauthorizedResponse();
  else if (reaction === "select-business") handleBusinessSelectionRequired();
  else if (asRecord(body)?.code === "PERMISSION_DENIED") requestAccessRefresh();
}

/** Call once a business is selected again, so that the next reply that requires a selection is not ignored. */
export function markBusinessSelectionRecovered() {
  choosingBusiness = false;
}

/** Signs the user out once, although many requests are rejected together when a session ends. */
function handleUnauthorizedResponse(): Promise<void> {
  endingSession ??= (async () => {
    replaceRoute("/onboarding", "Navigation after unauthorized response failed:");
    await endSession.call();
  })().finally(() => {
    endingSession = undefined;
  });
  return endingSession;
}

function handleBusinessSelectionRequired() {
  if (choosingBusiness) return;
  choosingBusiness = true;
  leaveBusiness.call();
  replaceRoute("/onboarding/select-business", "Navigation to business selection failed:");
}

function replaceRoute(path: "/onboarding" | "/onboarding/select-business", failureText: string) {
  // Before the first screen is shown, do nothing, because the guard around the tabs will redirect the user.
  if (!isScreenOpen() || isOnOnboardingRoute()) return;
  try {
    router.replace(path);
  } catch (error) {
    logError(failureText, error);
  }
}
