/*
 * Tests one terminal's connection at a time and sees that the result reaches the service. `probe`
 * first looks for a stored result; without one, `observe` runs the engine, which has to go through
 * `acquire` here, because only that records the diagnostic `observe` needs. The result is stored
 * before `deliver` sends it and removed once a matching reply arrives. The guard in local state
 * lets a later probe find an interrupted one, while `leases`, `lastArmed` and `underWay` exist
 * only in memory.
 */
import { configurationOf, sameProbeConfiguration } from "@/domain/terminals/configuration";
import type { TerminalConfiguration } from "@/domain/terminals/intent";
import {
  bankTerminalSchema,
  type TerminalDiagnostic,
  terminalCommissioningObservationSchema,
  terminalDiagnosticArmResultSchema,
  terminalDiagnosticQuiesceResultSchema,
  terminalDiagnosticSchema,
} from "@/domain/terminals/records";
import type { TerminalLease } from "./coordinator-contract";
import type { TerminalPaymentEngine, TerminalProbeResult } from "./engine";
import type { ProbeGuard, TerminalGuard } from "./guard";
import type { TerminalLocalState } from "./local-state";
import { localStateKeys } from "./local-state-keys";
import type { TerminalRequest } from "./request";
import { serviceTime } from "./service-time";

/** The result of a probe, stored until the service has received it. */
export type PendingProbeObservation = {
  businessId: string;
  configuration: TerminalConfiguration;
  diagnostic: TerminalDiagnostic;
  /**
   * `observe` sets either this or `failure`, never both.
   */
  result?: TerminalProbeResult;
  failure?: string;
  /**
   * The request body is built once, so a repeat carries the same event id and the same
   * `observedAt`, however late it is sent.
   */
  body: object;
};

/**
 * Errors that say nothing about whether the terminal can be reached. They are thrown under these
 * codes, and no observation is stored or sent.
 */
const failedProbes = {
  PROFILE_UNAVAILABLE: "BANK_TERMINAL_PROBE_UNAVAILABLE",
  PROTOCOL_VIOLATION: "BANK_TERMINAL_PROBE_INVALID_RESPONSE",
  CORRELATION_MISMATCH: "BANK_TERMINAL_PROBE_IDENTITY_MISMATCH",
};
/**
 * These names are searched for anywhere in an error's code or message.
 */
const connectionFailures = [
  "TRANSPORT_FAILURE",
  "TRANSPORT_TIMEOUT",
  "CONNECTION_TIMEOUT",
  "CONNECTION_CLOSED",
  "APP_BACKGROUNDED",
  "LOCAL_NETWORK_PERMISSION_DENIED",
];

function ensure(condition: boolean, code = "BANK_TERMINAL_SERVER_PROOF_INVALID"): asserts condition {
  if (!condition) throw new Error(code);
}

/**
 * Leaves out `state`, which changes between arming and quiescing while the diagnostic stays the
 * same.
 */
function isSameDiagnostic(one: TerminalDiagnostic, other: TerminalDiagnostic) {
  return (
    one.id === other.id &&
    one.bankTerminalId === other.bankTerminalId &&
    one.executorId === other.executorId &&
    one.revision === other.revision
  );
}

/**
 * Creates the coordinator for probes, which test the connection to a terminal and ask for its identity. The service is
 * notified before the socket opens and after it has closed, and then receives the result.
 */
export function createProbeCoordinator({
  request,
  state,
  businessId,
  confirmClosed,
  newId,
}: {
  request: TerminalRequest;
  state: TerminalLocalState;
  businessId: string;
  confirmClosed: () => Promise<boolean>;
  newId: () => Promise<string>;
}) {
  // Keyed by the guard's token. An entry stays until the quiesce has succeeded, so a failed
  // `release` can be called again.
  const leases = new Map<string, ProbeGuard & { diagnostic: TerminalDiagnostic }>();
  // Keyed by terminal id and kept after `release`, because `observe` reads it when the lease is
  // already gone.
  const lastArmed = new Map<string, TerminalDiagnostic>();
  const underWay = new Set<string>();

  async function acquire(configuration: TerminalConfiguration): Promise<TerminalLease> {
    const { terminalId, terminalRevision, executorId } = configuration;
    const terminal = await request(`/bank-terminals/${terminalId}`, bankTerminalSchema);
    const current = configurationOf(terminal.id, terminal.currentRevision, executorId);
    ensure(terminal.businessId === businessId && sameProbeConfiguration(current, configuration));

    const key = localStateKeys.guard(terminalId);
    const stored = await state.get<TerminalGuard>(key);
    if (stored && stored.kind !== "PROBE") throw new Error("BANK_TERMINAL_BUSY");
    // A guard left by an interrupted probe is taken over with its token. The token is also the
    // idempotency key below, so the repeated request can be recognised as the same one.
    const guard: ProbeGuard = stored ?? {
      token: await newId(),
      terminalId,
      kind: "PROBE",
      businessId,
      configuration,
    };
    const { token } = guard;
    if (!sameProbeConfiguration(guard.configuration, configuration, "lenient")) {
      // The terminal was edited after an earlier probe was interrupted. Close that probe, and have the user retry.
      if (guard.diagnostic) {
        // `release` looks the token up in `leases`, where a guard read from storage has no entry
        // yet.
        leases.set(token, { ...guard, diagnostic: guard.diagnostic });
        await release({ token });
      } else await state.remove(key, token);
      throw new Error("BANK_TERMINAL_PROBE_CONFIGURATION_CHANGED");
    }
    await state.claim(key, token, guard);

    const diagnostic = await request("/terminal-diagnostics", terminalDiagnosticSchema, {
      idempotencyKey: token,
      bankTerminalId: terminalId,
      expectedRevision: terminalRevision,
      executorId,
    });
    // The id is copied from the reply, so the check compares just the terminal, executor and
    // revision with what was asked for.
    const asked = { ...diagnostic, bankTerminalId: terminalId, executorId, revision: terminalRevision };
    ensure(isSameDiagnostic(diagnostic, asked));
    // Stored before arming: if the app stops after that, the next `acquire` still knows which
    // diagnostic to close.
    await state.put(key, token, { ...guard, diagnostic });

    const armed = await request(
      `/terminal-diagnostics/${diagnostic.id}/arm`,
      terminalDiagnosticArmResultSchema,
      { eventId: `${diagnostic.id}:arm` },
    );
    const isFirst = armed.dispatch === "FIRST";
    ensure(
      isSameDiagnostic(armed.diagnostic, diagnostic) && (!isFirst || armed.diagnostic.state === "ARMED"),
    );
    // Needed for a repeated arming too, because the `release` below fails without a lease.
    leases.set(token, { ...guard, diagnostic });
    lastArmed.set(terminalId, diagnostic);
    if (isFirst) return { token };
    // An earlier probe, interrupted for example by a crash, armed this diagnostic. Close it, and have the user retry.
    await release({ token });
    throw new Error("BANK_TERMINAL_PROBE_RETRY_REQUIRED");
  }

  async function release({ token }: TerminalLease) {
    const lease = leases.get(token);
    ensure(lease !== undefined);
    const { diagnostic, terminalId } = lease;
    // The request states that the transport is closed, so that must be confirmed first. If either
    // step fails, the guard and the lease both stay.
    ensure(await confirmClosed(), "BANK_TERMINAL_SOCKET_UNCONFIRMED");
    const quiesced = await request(
      `/terminal-diagnostics/${diagnostic.id}/quiesce`,
      terminalDiagnosticQuiesceResultSchema,
      { eventId: `${diagnostic.id}:transport-quiesced`, transportClosed: true },
    );
    ensure(quiesced.diagnostic.state === "QUIESCED" && isSameDiagnostic(quiesced.diagnostic, diagnostic));
    await state.remove(localStateKeys.guard(terminalId), token);
    leases.delete(token);
  }

  /**
   * Returns an error code if the connection failed and the terminal was properly released afterwards. The service then
   * receives this failure as the result of the probe. Throws for every other error.
   */
  async function connectionFailure(error: unknown, terminalId: string) {
    // `Object` turns a thrown null or undefined into an empty object, which can be destructured.
    const { code, message } = Object(error) as { code?: unknown; message?: unknown };
    const text = `${code ?? ""} ${message ?? ""}`;
    for (const [name, failure] of Object.entries(failedProbes)) {
      if (text.includes(name)) throw new Error(failure, { cause: error });
    }
    // A missing guard shows that `release` ran to its end. For example, CONNECTION_TIMEOUT after a
    // release becomes BANK_TERMINAL_PROBE_CONNECTION_FAILED, but with the guard still stored the
    // original error is thrown.
    const isFinding =
      lastArmed.has(terminalId) &&
      (await state.get(localStateKeys.guard(terminalId))) === null &&
      connectionFailures.some((name) => text.includes(name));
    if (!isFinding) throw error;
    const isRefused = text.includes("LOCAL_NETWORK_PERMISSION_DENIED");
    return isRefused ? "LOCAL_NETWORK_PERMISSION_DENIED" : "BANK_TERMINAL_PROBE_CONNECTION_FAILED";
  }

  async function observe(
    engine: TerminalPaymentEngine,
    configuration: TerminalConfiguration,
  ): Promise<PendingProbeObservation> {
    const { terminalId } = configuration;
    // Otherwise a probe that fails before arming would be reported under the previous probe's
    // diagnostic.
    lastArmed.delete(terminalId);
    let result: TerminalProbeResult | undefined;
    let failure: string | undefined;
    try {
      result = await engine.probe(configuration);
    } catch (error) {
      failure = await connectionFailure(error, terminalId);
    }
    const diagnostic = lastArmed.get(terminalId);
    ensure(diagnostic !== undefined);
    // Without a verified identity this is false, and spreading false into the body adds no fields.
    const identity = result?.status === "IDENTITY_VERIFIED" && {
      terminalId: result.terminalBankId,
      merchantId: result.merchantBankId,
      source: result.source,
    };
    const body = {
      eventId: `${diagnostic.id}:observed`,
      reachable: result !== undefined,
      observedAt: result?.observedAt ?? serviceTime(),
      ...identity,
    };
    return { businessId, configuration, diagnostic, result, failure, body };
  }

  async function deliver(key: string, { diagnostic, body }: PendingProbeObservation, executorId: string) {
    try {
      const path = `/terminal-diagnostics/${diagnostic.id}/observation`;
      const reply = await request(path, terminalCommissioningObservationSchema, body);
      const isSame =
        reply.diagnosticId === diagnostic.id &&
        reply.bankTerminalId === diagnostic.bankTerminalId &&
        reply.executorId === executorId &&
        reply.revision === diagnostic.revision;
      ensure(isSame);
      await state.remove(key, diagnostic.id);
    } catch (cause) {
      // A mismatched reply ends here as well. The record stays, and the next `probe` sends it
      // again without running the engine.
      throw new Error("BANK_TERMINAL_PROBE_OBSERVATION_PENDING", { cause });
    }
  }

  async function probe(engine: TerminalPaymentEngine, configuration: TerminalConfiguration) {
    const { terminalId, executorId } = configuration;
    // No await separates this check from the `add`, so two simultaneous calls cannot both pass.
    if (underWay.has(terminalId)) throw new Error("BANK_TERMINAL_BUSY");
    underWay.add(terminalId);
    try {
      const key = localStateKeys.probeObservation(businessId, executorId, terminalId);
      let pending = await state.get<PendingProbeObservation>(key);
      if (!pending) {
        pending = await observe(engine, configuration);
        await state.claim(key, pending.diagnostic.id, pending);
      }
      await deliver(key, pending, executorId);
      const isCurrent = sameProbeConfiguration(pending.configuration, configuration);
      // A stored result may belong to earlier settings. It has been delivered and removed by now,
      // so the retry measures the current ones.
      ensure(isCurrent, "BANK_TERMINAL_PROBE_RETRY_REQUIRED");
      if (pending.failure) throw new Error(pending.failure);
      ensure(pending.result !== undefined);
      return pending.result;
    } finally {
      underWay.delete(terminalId);
    }
  }

  return { acquire, release, probe, holds: ({ token }: TerminalLease) => leases.has(token) };
}
