import { reportAppSignOut } from "@/core/reports/install-report";
import { unregisterDeviceForPush } from "@/core/reports/push";
import { forgetDevice } from "@/core/session/device-farewell";
import { terminalGuard } from "@/core/terminal-guard";

/** What low rooms ask of higher ones. Runs before the first screen is drawn. */
export function fillSlots() {
  forgetDevice.fill(() => Promise.all([unregisterDeviceForPush(), reportAppSignOut()]));
  // The app takes no card payments yet, so nothing can be left behind.
  terminalGuard.fill((action) => action());
}
