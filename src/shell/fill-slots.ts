import { createElement } from "react";
import { reportAppSignOut } from "@/core/reports/install-report";
import { unregisterDeviceForPush } from "@/core/reports/push";
import { forgetDevice } from "@/core/session/device-farewell";
import { switchRefusal, terminalGuard } from "@/core/terminal-guard";
import { frozenTerminalWorkflow } from "@/features/sale/frozen-workflow";
import { SandboxStrip, useSandboxStripShown } from "@/features/sandbox/sandbox-strip";
import { sandboxStripShownHook, sandboxStripSlot } from "@/ui/header/sandbox-strip-slot";
import { secondScript } from "./use-second-script";

/** Fills the slots through which lower layers call higher ones. Runs before the first render. */
export function fillSlots() {
  sandboxStripSlot.fill(() => createElement(SandboxStrip));
  sandboxStripShownHook.fill(useSandboxStripShown);
  forgetDevice.fill(() => Promise.all([unregisterDeviceForPush(), reportAppSignOut()]));
  terminalGuard.fill(async (action, businessId) => {
    const { withTerminalContextChange } = await secondScript();
    return withTerminalContextChange(action, businessId);
  });
  switchRefusal.fill(async (businessId) => (await secondScript()).switchRefusal(businessId));
  frozenTerminalWorkflow.fill(async (businessId) => {
    const { getFrozenTerminalWorkflow } = await secondScript();
    return getFrozenTerminalWorkflow(businessId);
  });
}
