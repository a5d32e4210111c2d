import type { TerminalConfiguration } from "@/domain/terminals/intent";
import type { TerminalDiagnostic, TerminalServerAttempt } from "@/domain/terminals/records";

export type PaymentGuard = {
  token: string;
  terminalId: string;
  kind: "PAYMENT";
  businessId: string;
  checkoutId?: string;
  /** The service's record of the attempt, from its latest response. */
  remote?: TerminalServerAttempt;
  state?: "ARMED";
};

export type ProbeGuard = {
  token: string;
  terminalId: string;
  kind: "PROBE";
  businessId: string;
  configuration: TerminalConfiguration;
  diagnostic?: TerminalDiagnostic;
};

/** Stored while an operation of this phone uses a terminal. Until it is removed, no other may start there. */
export type TerminalGuard = PaymentGuard | ProbeGuard;
