/*
 * Builds the connection settings of a terminal from a stored revision and decides whether two such
 * settings describe the same connection. A configuration saved with a connection test can thus be
 * compared field by field with the current one.
 */
import type { TerminalConfiguration } from "./intent";
import type { TerminalRevision } from "./records";

/** Returns what this phone needs to connect to a terminal, from the settings stored on the service. */
export function configurationOf(
  terminalId: string,
  revision: TerminalRevision,
  executorId: string,
): TerminalConfiguration {
  const { model, firmwareVersion } = revision;
  // Spreading `false` adds nothing, so a setting that the revision lacks leaves no key at all. The
  // revision's own `terminalId` becomes `terminalBankId`; the `terminalId` here is the caller's.
  return {
    terminalId,
    terminalRevision: revision.revision,
    ...(revision.terminalId !== undefined && { terminalBankId: revision.terminalId }),
    ...(revision.merchantId !== undefined && { merchantBankId: revision.merchantId }),
    ...(model !== undefined && { model }),
    ...(firmwareVersion !== undefined && { firmwareVersion }),
    profileId: revision.protocolProfileId,
    endpoint: { host: revision.host, port: revision.port },
    executorId,
  };
}
export const probeConfigurationOf = configurationOf;

/** With "lenient", `stored` may lack the model and firmware version, which may have been added since. */
export function sameProbeConfiguration(
  stored: TerminalConfiguration,
  current: TerminalConfiguration,
  comparison: "exact" | "lenient" = "exact",
) {
  // Leniency runs one way: a stored undefined model matches a current "S920", but a stored "S920"
  // does not match undefined.
  const isSameDetail = (field: "model" | "firmwareVersion") =>
    stored[field] === current[field] || (comparison === "lenient" && stored[field] === undefined);
  return (
    stored.terminalId === current.terminalId &&
    stored.terminalRevision === current.terminalRevision &&
    stored.terminalBankId === current.terminalBankId &&
    stored.merchantBankId === current.merchantBankId &&
    stored.profileId === current.profileId &&
    stored.executorId === current.executorId &&
    stored.endpoint.host === current.endpoint.host &&
    stored.endpoint.port === current.endpoint.port &&
    isSameDetail("model") &&
    isSameDetail("firmwareVersion")
  );
}
