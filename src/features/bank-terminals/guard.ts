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

/** Reserves a terminal for one operation. While it is stored, this phone starts no other operation on the terminal. */
export type TerminalGuard = PaymentGuard | ProbeGuard;
