import type { TerminalProtocolAdapter } from "./adapter";
import { NovinProtocolAdapter } from "./novin";
import { bankTerminalProfiles } from "./profiles";
import { SadadProtocolAdapter } from "./sadad";

export const bankTerminalProtocols: readonly TerminalProtocolAdapter[] = Object.freeze([
  Object.freeze(new SadadProtocolAdapter()),
  Object.freeze(new NovinProtocolAdapter()),
]);

/** Returns the properties of each protocol, and whether it supports purchases with the given adapters. */
export function profileStatuses(adapters: readonly TerminalProtocolAdapter[]) {
  return Object.freeze(
    bankTerminalProfiles.map(({ id, provider, defaultPort, capabilities, evidence, blockers }) => {
      const adapter = adapters.find((candidate) => candidate.id === id && candidate.provider === provider);
      return Object.freeze({
        id,
        provider,
        defaultPort,
        purchaseAvailable: capabilities.purchase && adapter?.capabilities.purchase === true,
        evidence,
        blockers: adapter
          ? blockers
          : Object.freeze([...blockers, "Native protocol adapter is not installed"]),
      });
    }),
  );
}

export const terminalProfileStatuses = profileStatuses(bankTerminalProtocols);
