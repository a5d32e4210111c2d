/*
 * Takes a payment through the journal, the coordinator, the connection and the protocol adapter,
 * and keeps these in step. Work on one terminal queues under its id: acquire a lease, connect, let
 * the adapter talk through a context that guards its writes, close the connection, then release.
 * `bankState` records what is known about the money, and `coordinationState` whether the terminal
 * is still reserved. Stored attempts change through `update`, which compares versions, because
 * `requestCancel` writes outside the queue while a payment runs.
 */
import type {
  ProtocolContext,
  TerminalCapabilities,
  TerminalObservation,
  TerminalOperation,
  TerminalProtocolAdapter,
  TerminalRuntimeInfo,
  TerminalWritePhase,
} from "@/domain/terminals/adapter";
import { isSettledBankState, newTerminalAttempt, type TerminalAttempt } from "@/domain/terminals/attempt";
import {
  copyIntent,
  samePaymentIntent,
  type TerminalConfiguration,
  TerminalPaymentError,
  type TerminalPaymentErrorCode,
  type TerminalPaymentIntent,
  validatePaymentIntent,
  validateProbeConfiguration,
} from "@/domain/terminals/intent";
import { checkObservation, observedChanges } from "@/domain/terminals/observation";
import type { TerminalCoordinator, TerminalLease } from "./coordinator-contract";
import type { SqliteBankTerminalJournal } from "./journal";
import { keyedTaskQueue } from "./task-queue";
import type { BankTerminalTransport, TerminalConnection } from "./transport";
import { OperationWire } from "./wire";

export type TerminalEngineDependencies = {
  journal: Pick<SqliteBankTerminalJournal, "read" | "insert" | "compareAndSet">;
  /**
   * `confirmQuiescence` is needed only for an attempt whose connection failed to close and is no
   * longer in `keptSockets`. Without it, such an attempt stays "SOCKET_UNCONFIRMED".
   */
  transport: Pick<BankTerminalTransport, "connect"> &
    Partial<Pick<BankTerminalTransport, "confirmQuiescence">>;
  coordinator: TerminalCoordinator;
  protocols: readonly TerminalProtocolAdapter[];
  runtime?: TerminalRuntimeInfo;
  now?: () => string;
  timeoutMs?: number;
};

/**
 * "CONNECTED_ONLY" comes with an `issue` if the terminal stayed silent, and without one if the
 * adapter finished but reported no identity.
 */
export type TerminalProbeResult = {
  status: "CONNECTED_ONLY" | "IDENTITY_VERIFIED";
  profileId: string;
  observedAt: string;
  terminalBankId?: string;
  merchantBankId?: string;
  source?: string;
  issue?: "IDENTITY_RESPONSE_UNAVAILABLE";
};

const MAX_JOURNAL_TRIES = 8;
const capabilityOf: Record<TerminalOperation, keyof TerminalCapabilities> = {
  PURCHASE: "purchase",
  INQUIRE: "inquiry",
  CANCEL: "cancel",
  PROBE: "probe",
};

/** Whether the attempt was never sent or has a final outcome, so that the coordinator can free the terminal. */
const isAtRest = ({ bankState }: TerminalAttempt) =>
  bankState === "PREPARED" || isSettledBankState(bankState);

/**
 * Errors of other kinds, such as a plain `Error` from the coordinator's `arm`, are stored as
 * "TRANSPORT_FAILURE" too.
 */
const failureCode = (error: unknown): TerminalPaymentErrorCode =>
  error instanceof TerminalPaymentError ? error.code : "TRANSPORT_FAILURE";

/** Whether the error means that the terminal sent no complete response, rather than an invalid one. */
function isSilence(error: unknown) {
  // `Object` makes the lookup work even if null or a string was thrown. The code counts before the
  // message, so a plain `Error("CONNECTION_CLOSED")` is recognised by its message.
  const { code, message } = Object(error) as { code?: unknown; message?: unknown };
  return ["TRANSPORT_FAILURE", "TRANSPORT_TIMEOUT", "CONNECTION_CLOSED"].includes(String(code ?? message));
}

/**
 * The promise runs its function at once, so `fire` is already the real resolver when it is
 * returned. Firing again has no effect.
 */
function cancelSignal() {
  let fire = () => {};
  const fired = new Promise<void>((resolve) => {
    fire = resolve;
  });
  return { fire, fired };
}

/**
 * Runs all operations on the card terminals. The journal is written before and after each step that can move money, and
 * a purchase is sent at most once: if its outcome is uncertain, the attempt becomes "UNKNOWN".
 */
export class TerminalPaymentEngine {
  /**
   * The key is the terminal id, so attempts on the same terminal wait for each other.
   */
  private readonly inTurn = keyedTaskQueue();
  /** The signals that cancel the operations in progress, by attempt id. */
  private readonly running = new Map<string, ReturnType<typeof cancelSignal>>();
  /** Connections that failed to close, by attempt id. `start` and `recover` must close them before they continue. */
  private readonly keptSockets = new Map<string, TerminalConnection>();
  private readonly timeoutMs: number;
  private readonly runtime?: Readonly<TerminalRuntimeInfo>;
  private readonly now: () => string;

  constructor(private readonly dependencies: TerminalEngineDependencies) {
    const { timeoutMs = 120_000, runtime, now = () => new Date().toISOString() } = dependencies;
    // Accepts whole milliseconds from 1 to 300000; 0, 1.5 and 300001 are refused when the engine
    // is created.
    if (!Number.isInteger(timeoutMs) || timeoutMs < 1 || timeoutMs > 300_000) {
      throw new TerminalPaymentError("INVALID_CONFIGURATION");
    }
    this.timeoutMs = timeoutMs;
    // A frozen copy, so later changes to the caller's object do not alter what the adapters are
    // told.
    this.runtime = runtime && Object.freeze({ ...runtime });
    this.now = now;
  }

  observe(attemptId: string) {
    // Reads without queueing, so it also answers while a payment occupies the terminal.
    return this.dependencies.journal.read(attemptId);
  }

  /** Sends the payment to the terminal, only once: an attempt that is no longer "PREPARED" is returned unchanged. */
  async start(candidate: TerminalPaymentIntent): Promise<TerminalAttempt> {
    validatePaymentIntent(candidate);
    // Copied before queueing, because the caller could change its object while this payment waits
    // for its turn.
    const intent = copyIntent(candidate);
    const assertSame = (attempt: TerminalAttempt) => {
      if (!samePaymentIntent(attempt.intent, intent)) throw new TerminalPaymentError("INTENT_CONFLICT");
    };
    return this.inTurn(intent.terminalId, async () => {
      const known = await this.observe(intent.attemptId);
      if (known) {
        assertSame(known);
        // A known attempt goes on only if it was not sent, for instance after a failed connection,
        // and if its old connection is closed.
        if (known.bankState !== "PREPARED" || !(await this.isSocketClosed(known))) return known;
      }
      // Both checks come before the insert, so a payment that the protocol or the runtime rules
      // out leaves no attempt in the journal.
      const adapter = this.protocol(intent.profileId, "PURCHASE");
      adapter.assertPurchaseAllowed(intent, this.runtime);
      if (!known) await this.dependencies.journal.insert(newTerminalAttempt(intent, this.now()));
      // Read back after the insert, so that the stored attempt is what gets compared and executed.
      const attempt = await this.required(intent.attemptId);
      assertSame(attempt);
      return attempt.bankState === "PREPARED" ? this.execute("PURCHASE", attempt.intent, adapter) : attempt;
    });
  }

  /**
   * Frees the terminal if the attempt is finished or was never sent. Otherwise asks the terminal for the outcome, or
   * throws if its protocol does not support that.
   */
  async recover(attemptId: string): Promise<TerminalAttempt> {
    // This first read only finds the terminal to queue for. The attempt is read again inside the
    // queue, since it may have changed while waiting.
    const { intent } = await this.required(attemptId);
    return this.inTurn(intent.terminalId, async () => {
      const attempt = await this.required(attemptId);
      if (isAtRest(attempt) && attempt.coordinationState === "RELEASED") return attempt;
      if (!(await this.isSocketClosed(attempt))) return attempt;
      if (isAtRest(attempt)) {
        // Releasing takes a lease, and the one from the original run is not kept, so a new one is
        // acquired.
        const lease = await this.dependencies.coordinator.acquire(intent, "RECOVERY", intent);
        await this.releaseAttempt(lease, attemptId);
        return this.required(attemptId);
      }
      // Stored before the protocol is looked up. An attempt left as "ARMED", for instance, is
      // therefore marked uncertain even if the next line throws because there is no inquiry.
      await this.update(attemptId, () => ({ bankState: "UNKNOWN" }));
      return this.execute("INQUIRE", intent, this.protocol(intent.profileId, "INQUIRE"));
    });
  }

  /** Tries to cancel a payment. A running payment blocks the terminal's queue, so it is signalled directly. */
  async requestCancel(attemptId: string): Promise<TerminalAttempt> {
    const attempt = await this.required(attemptId);
    const { bankState, intent } = attempt;
    // A receipt counts as a decision even if the bank state is not settled yet.
    const isDecided = (current: TerminalAttempt) =>
      isSettledBankState(current.bankState) || Boolean(current.receipt);
    if (isDecided(attempt) || bankState === "FINALIZING_BANK") return attempt;
    // Nothing has been sent, so the journal entry is enough. If `arm` reads "CANCELLED"
    // afterwards, it throws before the coordinator is asked. If `arm` came first, the check inside
    // `update` leaves the attempt as it is.
    if (bankState === "PREPARED") {
      return this.update(attemptId, (current) =>
        current.bankState === "PREPARED" ? { bankState: "CANCELLED" } : undefined,
      );
    }
    // Looked up before the write below, so a protocol without cancelling throws and the attempt
    // keeps its state.
    const adapter = this.protocol(intent.profileId, "CANCEL");
    const requested = await this.update(attemptId, (current) =>
      isDecided(current) ? undefined : { bankState: "CANCEL_REQUESTED" },
    );
    const operation = this.running.get(attemptId);
    // The journal is written before the signal fires, so an adapter woken by it finds
    // `isCancellationRequested` true.
    if (requested.bankState === "CANCEL_REQUESTED") operation?.fire();
    // A running operation handles the cancel on its own connection. Only without one is a separate
    // "CANCEL" operation queued.
    if (operation || isDecided(requested)) return requested;
    return this.inTurn(intent.terminalId, async () => {
      const current = await this.required(attemptId);
      return this.execute("CANCEL", current.intent, adapter);
    });
  }

  /** Tests the connection to a terminal and asks for its identity. */
  async probe(configuration: TerminalConfiguration): Promise<TerminalProbeResult> {
    validateProbeConfiguration(configuration);
    const { profileId } = configuration;
    const adapter = this.protocol(profileId, "PROBE");
    const { coordinator, transport } = this.dependencies;
    return this.inTurn(configuration.terminalId, async () => {
      const lease = await coordinator.acquire(configuration, "PROBE");
      const wire = new OperationWire(this.timeoutMs);
      const reached = (): TerminalProbeResult => ({
        status: "CONNECTED_ONLY",
        profileId,
        observedAt: this.now(),
      });
      let result = reached();
      // The error is wrapped so that even a thrown undefined counts as a failure. It is held back
      // until the connection is closed and the lease released.
      let failure: { error: unknown } | undefined;
      try {
        wire.connection = await transport.connect(configuration.endpoint, { timeoutMs: this.timeoutMs });
        const context = this.probeContext(configuration, wire, (identity) => {
          result = { ...reached(), ...identity, status: "IDENTITY_VERIFIED" };
        });
        await adapter.execute("PROBE", context);
      } catch (error) {
        // Silence counts as a result only once the connection was open; a failed connect is an
        // error. The new result also replaces an identity reported before the line went silent.
        if (wire.connection && isSilence(error)) {
          result = { ...reached(), issue: "IDENTITY_RESPONSE_UNAVAILABLE" };
        } else failure = { error };
      }
      // Closing comes before releasing. If it fails, this throws and the lease is not released,
      // since the connection may still occupy the terminal.
      await wire.connection?.close().catch(() => {
        throw new TerminalPaymentError("SOCKET_CLOSE_FAILURE");
      });
      await coordinator.release(lease, null);
      if (failure) throw failure.error;
      return result;
    });
  }

  private async required(attemptId: string) {
    const attempt = await this.observe(attemptId);
    if (!attempt) throw new TerminalPaymentError("ATTEMPT_NOT_FOUND");
    return attempt;
  }

  /**
   * Changes the stored attempt. If another write comes first, calls `change` again with the new record. If `change`
   * returns undefined, nothing is written.
   */
  private async update(
    attemptId: string,
    change: (attempt: TerminalAttempt) => Partial<TerminalAttempt> | undefined,
  ): Promise<TerminalAttempt> {
    // After eight lost races in a row the update gives up. `change` may run once per try, so it
    // must decide from the record it is given and have no other effects.
    for (let tries = 0; tries < MAX_JOURNAL_TRIES; tries++) {
      const attempt = await this.required(attemptId);
      const changes = change(attempt);
      if (!changes) return attempt;
      // The version rises by one, and the write succeeds only if the stored one is still the
      // version just read. If a cancel has moved 3 to 4 in the meantime, the write is refused and
      // the loop reads again.
      const next = { ...attempt, ...changes, version: attempt.version + 1, updatedAt: this.now() };
      if (await this.dependencies.journal.compareAndSet(next, attempt.version)) return next;
    }
    throw new TerminalPaymentError("JOURNAL_CONFLICT");
  }

  private protocol(profileId: string, operation: TerminalOperation) {
    const adapter = this.dependencies.protocols.find(({ id }) => id === profileId);
    // An unknown profile and a missing capability give the same error.
    if (adapter?.capabilities[capabilityOf[operation]] !== true) {
      throw new TerminalPaymentError("PROFILE_UNAVAILABLE");
    }
    return adapter;
  }

  /**
   * Runs one operation at the terminal. Once the terminal is reserved, failures are not thrown but stored as the
   * attempt's `issue`. If the card may have been charged, the attempt becomes "UNKNOWN", and the terminal stays
   * reserved.
   */
  private async execute(
    operation: TerminalOperation,
    intent: TerminalPaymentIntent,
    adapter: TerminalProtocolAdapter,
  ) {
    const { attemptId } = intent;
    const { coordinator, transport } = this.dependencies;
    const purpose = operation === "PURCHASE" ? "PAYMENT" : "RECOVERY";
    // Outside the `try`, so a refused reservation is thrown to the caller and the attempt stays as
    // it was.
    const lease = await coordinator.acquire(intent, purpose, intent);
    const wire = new OperationWire(this.timeoutMs);
    // Registered before connecting, so a cancel during a slow connect already finds a signal to
    // fire.
    this.running.set(attemptId, cancelSignal());
    let isClosed = false;
    try {
      wire.connection = await transport.connect(intent.endpoint, { timeoutMs: this.timeoutMs });
      const context = this.paymentContext(operation, intent, adapter, lease, wire);
      const observation = await adapter.execute(operation, context);
      if (observation) await this.recordObservation(intent, observation, operation);
      // The adapter has finished without a final outcome. A purchase that was not armed stays
      // "PREPARED", and a receipt still being finalized keeps its state; anything else becomes
      // uncertain.
      await this.update(attemptId, (attempt) =>
        isAtRest(attempt) || attempt.bankState === "FINALIZING_BANK" ? undefined : { bankState: "UNKNOWN" },
      );
    } catch (error) {
      await this.recordFailure(attemptId, failureCode(error));
    } finally {
      // From here on a cancel request finds no running operation and queues behind this one.
      this.running.delete(attemptId);
      isClosed = await this.closeSocket(attemptId, wire.connection);
    }
    const attempt = await this.required(attemptId);
    // The terminal is freed only if the connection is closed and the outcome is known or nothing
    // was sent. Otherwise the reservation stays for `recover`.
    if (!isClosed || !isAtRest(attempt)) return attempt;
    await this.releaseAttempt(lease, attemptId);
    return this.required(attemptId);
  }

  private paymentContext(
    operation: TerminalOperation,
    intent: TerminalPaymentIntent,
    adapter: TerminalProtocolAdapter,
    lease: TerminalLease,
    wire: OperationWire,
  ): ProtocolContext {
    const { attemptId } = intent;
    // Belongs to this one context and limits it to a single purchase.
    let isArmed = false;

    /**
     * Records the purchase in the journal and asks the service for permission to send it. Must run before the purchase
     * is sent to the terminal.
     */
    const arm = async () => {
      adapter.assertPurchaseAllowed(intent, this.runtime);
      if (operation !== "PURCHASE" || isArmed) throw new TerminalPaymentError("PROTOCOL_VIOLATION");
      // The check and the change are one journal write. If two runs try to arm the same attempt,
      // the second reads "ARMED" and throws.
      await this.update(attemptId, ({ bankState }) => {
        if (bankState !== "PREPARED") throw new TerminalPaymentError("PROTOCOL_VIOLATION");
        return { bankState: "ARMED" };
      });
      // If this call fails or its answer is lost, the journal already says "ARMED", so
      // `recordFailure` stores "UNKNOWN" and not "PREPARED". A later `start` therefore does not
      // send the payment.
      const dispatch = await this.dependencies.coordinator.arm(lease, intent);
      if (dispatch !== "FIRST") throw new TerminalPaymentError("ARM_UNCERTAIN");
      isArmed = true;
    };

    const assertMayWrite = async (phase: TerminalWritePhase) => {
      // These phases do not depend on the attempt's state. The others are checked against the
      // journal, because a cancel may have changed it since the last step.
      if (phase === "HANDSHAKE" || phase === "INQUIRE") return;
      if (phase === "PURCHASE") return arm();
      const { bankState, receipt } = await this.required(attemptId);
      // Finalizing needs a stored receipt. Cancelling needs an open request or an uncertain
      // outcome.
      const mayWrite =
        phase === "FINALIZE"
          ? bankState === "FINALIZING_BANK" && Boolean(receipt)
          : adapter.capabilities.cancel && (bankState === "CANCEL_REQUESTED" || bankState === "UNKNOWN");
      if (!mayWrite) throw new TerminalPaymentError("PROTOCOL_VIOLATION");
    };

    return {
      configuration: intent,
      intent,
      runtime: this.runtime,
      read: () => wire.read(),
      write: async (phase, frame) => {
        // The frame is checked before arming, so an invalid one fails while the attempt is still
        // "PREPARED" and can be released.
        wire.validateWrite(frame);
        await assertMayWrite(phase);
        await wire.write(frame);
        if (phase !== "PURCHASE") return;
        // If the user has cancelled in the meantime, keep "CANCEL_REQUESTED".
        await this.update(attemptId, ({ bankState }) =>
          bankState === "ARMED" ? { bankState: "IN_PROGRESS" } : undefined,
        );
      },
      report: async (observation) => {
        await this.recordObservation(intent, observation, operation);
      },
      isCancellationRequested: async () => (await this.required(attemptId)).bankState === "CANCEL_REQUESTED",
      // Without a registered operation the promise stays pending, so a race against it is decided
      // by the other side.
      waitForCancellation: () => this.running.get(attemptId)?.fired ?? new Promise(() => {}),
    };
  }

  private probeContext(
    configuration: TerminalConfiguration,
    wire: OperationWire,
    onIdentity: NonNullable<ProtocolContext["reportProbe"]>,
  ): ProtocolContext {
    return {
      configuration,
      read: () => wire.read(),
      write: async (phase, frame) => {
        // A probe may only greet and ask. A purchase, finalize or cancel frame is refused before
        // it reaches the wire.
        if (phase !== "HANDSHAKE" && phase !== "INQUIRE")
          throw new TerminalPaymentError("PROTOCOL_VIOLATION");
        wire.validateWrite(frame);
        await wire.write(frame);
      },
      report: async () => {
        throw new TerminalPaymentError("PROTOCOL_VIOLATION");
      },
      isCancellationRequested: async () => false,
      reportProbe: (identity) => {
        const { terminalBankId, merchantBankId } = configuration;
        // The two ids are treated differently. If a terminal id is configured, the answer must
        // contain the same one. A merchant id may be missing from the answer but must not differ:
        // with "M1" configured, no id passes and "M2" does not.
        const isExpected =
          (terminalBankId === undefined || identity.terminalBankId === terminalBankId) &&
          (merchantBankId === undefined ||
            identity.merchantBankId === undefined ||
            identity.merchantBankId === merchantBankId);
        if (!isExpected) throw new TerminalPaymentError("CORRELATION_MISMATCH");
        onIdentity(identity);
      },
    };
  }

  private async recordObservation(
    intent: TerminalPaymentIntent,
    observation: TerminalObservation,
    operation: TerminalOperation,
  ) {
    // Checked before the journal is touched. If this throws, the observation is not stored, and
    // `execute` records the error as the issue once the adapter lets it through.
    const receipt = checkObservation(observation, intent, operation);
    await this.update(intent.attemptId, (attempt) =>
      observedChanges(attempt, observation, receipt, this.now()),
    );
  }

  private async recordFailure(attemptId: string, issue: TerminalPaymentErrorCode) {
    await this.update(attemptId, (attempt) => {
      // A failed connect leaves "PREPARED" with an issue, whereas a line lost after arming gives
      // "UNKNOWN". A settled state survives a later failure.
      const isKept = isAtRest(attempt) || attempt.bankState === "FINALIZING_BANK";
      return { issue, bankState: isKept ? attempt.bankState : "UNKNOWN" };
    });
  }

  private async closeSocket(attemptId: string, connection: TerminalConnection | undefined) {
    try {
      // Without a connection there is nothing to close, and that counts as closed.
      await connection?.close();
      return true;
    } catch {
      // Kept so that `isSocketClosed` can try to close the same connection again. The map lives in
      // memory only; the state written below also outlasts the engine.
      if (connection) this.keptSockets.set(attemptId, connection);
      await this.update(attemptId, () => ({
        coordinationState: "SOCKET_UNCONFIRMED",
        issue: "SOCKET_CLOSE_FAILURE",
      }));
      return false;
    }
  }

  private async releaseAttempt(lease: TerminalLease, attemptId: string) {
    // Stored before the coordinator is called. If the app stops during the call, the attempt is
    // not marked "RELEASED", and `recover` tries again.
    const attempt = await this.update(attemptId, () => ({ coordinationState: "RELEASE_PENDING" }));
    try {
      await this.dependencies.coordinator.release(lease, attempt);
    } catch {
      // The next `recover` tries to release the terminal again.
      await this.update(attemptId, () => ({ issue: "COORDINATION_FAILURE" }));
      return;
    }
    // Only issues about closing and releasing are cleared. A "TRANSPORT_FAILURE" stays, because it
    // explains why the payment was not sent.
    await this.update(attemptId, ({ issue }) => ({
      coordinationState: "RELEASED",
      issue: issue === "COORDINATION_FAILURE" || issue === "SOCKET_CLOSE_FAILURE" ? undefined : issue,
    }));
  }

  /** Whether the attempt's connection is closed. If closing it failed earlier, tries again. */
  private async isSocketClosed({ intent, coordinationState }: TerminalAttempt) {
    if (coordinationState !== "SOCKET_UNCONFIRMED") return true;
    const { attemptId, endpoint } = intent;
    const kept = this.keptSockets.get(attemptId);
    try {
      // Without a kept connection, as after a restart, the transport has to confirm that nothing
      // is open to this endpoint. Any reply but true, or no such function, counts as not closed.
      if (kept) await kept.close();
      else if ((await this.dependencies.transport.confirmQuiescence?.(endpoint)) !== true) return false;
    } catch {
      return false;
    }
    this.keptSockets.delete(attemptId);
    // Back to "HELD" and not "RELEASED": the connection is gone, but the coordinator still has the
    // terminal reserved until `releaseAttempt` runs.
    await this.update(attemptId, () => ({ coordinationState: "HELD", issue: undefined }));
    return true;
  }
}
