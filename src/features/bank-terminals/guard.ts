import type { TerminalConfiguration } from "@/domain/terminals/intent";
import type { TerminalDiagnostic, TerminalServerAttempt } from "@/domain/terminals/records";

export type PaymentGuard = {
  token: string;
  terminalId: string;
  kind: "PAYMENT";
  businessId: string;
  checkoutId?: string;
  /** The last record of the attempt that the service has confirmed. */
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

/** The one operation that may use a terminal from this phone. */
export type TerminalGuard = PaymentGuard | ProbeGuard;
