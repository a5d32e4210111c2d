import { terminalRun } from "./terminal-run";

/** The sockets to the terminals, or null in a build without them. */
export const getBankTerminalNativeModule = () => terminalRun().native;

export function requireBankTerminalNativeModule() {
  const native = getBankTerminalNativeModule();
  if (!native) throw new Error("BANK_TERMINAL_NATIVE_BUILD_REQUIRED");
  return native;
}

export async function requestBankTerminalNetworkPermission() {
  return requireBankTerminalNativeModule().requestLocalNetworkPermission();
}

/** An id never given before, for attempts, payment parts, checkouts and events. */
export async function newTerminalId() {
  const { installationId } = await requireBankTerminalNativeModule().createCredentialMaterial();
  return installationId;
}
