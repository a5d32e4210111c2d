import { closeWindows } from "@/ui/windows";

const HANDOFF = /^(?:parmel:\/\/)?\/*onboarding\/handoff\/?(?:\?([^#]*))?(?:#.*)?$/;

/**
 * Anyone can create a link to the app, and a screen may act on the parameters in its URL. So only the hand-off from the
 * web panel is followed; every other link just opens the app.
 */
export function redirectSystemPath({ path, initial }: { path: string; initial: boolean }): string | null {
  const handoff = HANDOFF.exec(path);
  if (handoff) {
    void closeWindows();
    return `/onboarding/handoff${handoff[1] ? `?${handoff[1]}` : ""}`;
  }
  return initial ? "/" : null;
}
