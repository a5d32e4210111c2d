import { reportAppSignOut } from "@/core/reports/install-report";
import { unregisterDeviceForPush } from "@/core/reports/push";
import { forgetDevice } from "@/core/session/device-farewell";
import { terminalGuard } from "@/core/terminal-guard";
import { getFrozenTerminalWorkflow, withTerminalContextChange } from "@/features/bank-terminals/context";
import { frozenTerminalWorkflow } from "@/features/sale/frozen-workflow";

/** What low rooms ask of higher ones. Runs before the first screen is drawn. */
export function fillSlots() {
  forgetDevice.fill(() => Promise.all([unregisterDeviceForPush(), reportAppSignOut()]));
  // Written as calls, so that the card terminals' code is not loaded at start-up.
  terminalGuard.fill((action, businessId) => withTerminalContextChange(action, businessId));
  frozenTerminalWorkflow.fill((businessId) => getFrozenTerminalWorkflow(businessId));
}
