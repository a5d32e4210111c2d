import { terminalRun } from "./terminal-run";

/** Returns the module that connects to the terminals, or null if that is not possible, such as in a browser. */
export const getBankTerminalNativeModule = () => terminalRun().native;

export function requireBankTerminalNativeModule() {
  const native = getBankTerminalNativeModule();
  if (!native) throw new Error("BANK_TERMINAL_NATIVE_BUILD_REQUIRED");
  return native;
}

export async function requestBankTerminalNetworkPermission() {
  return requireBankTerminalNativeModule().requestLocalNetworkPermission();
}

/** Creates a unique id for a new record, such as an attempt, a checkout or an event. Not the id of a terminal. */
export async function newTerminalId() {
  const { installationId } = await requireBankTerminalNativeModule().createCredentialMaterial();
  return installationId;
}
