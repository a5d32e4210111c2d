import type { TerminalConfiguration, TerminalPaymentIntent } from "./intent";

export type TerminalOperation = "PURCHASE" | "INQUIRE" | "CANCEL" | "PROBE";
/** What a frame is: the engine decides by it whether the frame may leave the phone now. */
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

/** What the terminal said of a payment. */
export type TerminalObservation = {
  state: "FINALIZING_BANK" | "SUCCEEDED" | "DECLINED" | "CANCELLED" | "UNKNOWN";
  attemptId: string;
  terminalBankId?: string;
  amountRial: number;
  requestReference: string;
  /** Whether the answer belongs to the purchase of this very connection or was found by its reference. */
  correlation: "ACTIVE_PURCHASE" | "REQUEST_REFERENCE";
  responseCode?: string;
  receipt?: ObservedReceipt;
};

export type ProbeIdentity = { terminalBankId: string; merchantBankId?: string; source: string };

export type ProtocolContext = {
  /** The payment intent itself, except for a probe. */
  configuration: TerminalConfiguration;
  intent?: TerminalPaymentIntent;
  runtime?: TerminalRuntimeInfo;
  /** The next bytes in whatever pieces the network brings them; null when the terminal closed the stream. */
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
