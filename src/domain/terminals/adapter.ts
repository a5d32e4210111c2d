import type { TerminalConfiguration, TerminalPaymentIntent } from "./intent";

export type TerminalOperation = "PURCHASE" | "INQUIRE" | "CANCEL" | "PROBE";
/** The purpose of a frame. The engine uses it to decide whether the frame may be sent now. */
export type TerminalWritePhase = "HANDSHAKE" | "PURCHASE" | "INQUIRE" | "CANCEL" | "FINALIZE";

export type TerminalCapabilities = { purchase: boolean; inquiry: boolean; cancel: boolean; probe: boolean };

export type TerminalRuntimeInfo = { businessId: string; platform: string };

export type ObservedReceipt = {
  terminalBankId: string;
  amountRial: number;
  rrn: string;
  traceNumber?: string;
  requestReference: string;
  maskedPan?: string;
};

/** The state of a payment, as reported by the terminal. */
export type TerminalObservation = {
  state: "FINALIZING_BANK" | "SUCCEEDED" | "DECLINED" | "CANCELLED" | "UNKNOWN";
  attemptId: string;
  terminalBankId?: string;
  amountRial: number;
  requestReference: string;
  /** How the response was matched to the payment: by the purchase's own connection, or by the request reference. */
  correlation: "ACTIVE_PURCHASE" | "REQUEST_REFERENCE";
  responseCode?: string;
  receipt?: ObservedReceipt;
};

export type ProbeIdentity = { terminalBankId: string; merchantBankId?: string; source: string };

export type ProtocolContext = {
  /** The same object as `intent`, except in a probe, which has no intent. */
  configuration: TerminalConfiguration;
  intent?: TerminalPaymentIntent;
  runtime?: TerminalRuntimeInfo;
  /** Returns the next bytes, not necessarily a whole frame; null if the terminal has closed the connection. */
  read: () => Promise<Uint8Array | null>;
  write: (phase: TerminalWritePhase, bytes: Uint8Array) => Promise<void>;
  report: (observation: TerminalObservation) => Promise<void>;
  isCancellationRequested: () => Promise<boolean>;
  waitForCancellation?: () => Promise<void>;
  reportProbe?: (identity: ProbeIdentity) => void;
};

export type TerminalProtocolAdapter = {
  readonly id: string;
  readonly provider: string;
  readonly capabilities: Readonly<TerminalCapabilities>;
  assertPurchaseAllowed: (configuration: TerminalConfiguration, runtime?: TerminalRuntimeInfo) => void;
  execute: (
    operation: TerminalOperation,
    context: ProtocolContext,
  ) => Promise<TerminalObservation | undefined>;
};
