import { closeWindows } from "@/ui/windows";

const HANDOFF = /^(?:parmel:\/\/)?\/*onboarding\/handoff\/?(?:\?([^#]*))?(?:#.*)?$/;

/**
 * Anyone can write a link to the app, and a screen may act on what its address says. So only the hand-off from the
 * web panel is followed; every other link just brings the app to the front.
 */
export function redirectSystemPath({ path, initial }: { path: string; initial: boolean }): string | null {
  const handoff = HANDOFF.exec(path);
  if (handoff) {
    void closeWindows();
    return `/onboarding/handoff${handoff[1] ? `?${handoff[1]}` : ""}`;
  }
  return initial ? "/" : null;
}
