import { router } from "expo-router";
import { classifyAdminSessionResponse } from "@/domain/session/classify";
import { requestAccessRefresh } from "../access/refresh-signal";
import { asRecord } from "../errors";
import { logError } from "../log";
import { isOnOnboardingRoute, isScreenOpen } from "../navigation/pathname";
import { getStoredAuthToken } from "../session/token-storage";
import { slot } from "../slot";

/** The stores that hold the session send requests themselves, so they fill these two when they load. */
export const endSession = slot<() => Promise<void>>("end the session on this phone");
export const leaveBusiness = slot<() => void>("leave the current business");

let endingSession: Promise<void> | undefined;
let choosingBusiness = false;

/**
 * What a refused request says about the session: it has ended, it needs a business, or a right is missing. A late
 * answer to a session that has been replaced since says nothing about the new one.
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

/** A business is current again: the next reply that asks for one is heard. */
export function markBusinessSelectionRecovered() {
  choosingBusiness = false;
}

/** Many requests are refused together when a session ends; the user is signed out once. */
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
  // What was read ahead of the first screen needs no step: the gate around the tabs finds the session gone.
  if (!isScreenOpen() || isOnOnboardingRoute()) return;
  try {
    router.replace(path);
  } catch (error) {
    logError(failureText, error);
  }
}
