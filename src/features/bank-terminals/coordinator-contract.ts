import type { TerminalAttempt } from "@/domain/terminals/attempt";
import type { TerminalConfiguration, TerminalPaymentIntent } from "@/domain/terminals/intent";

type TerminalPurpose = "PAYMENT" | "RECOVERY" | "PROBE";

/** The right to use one terminal for one operation. The engine only passes it back to the coordinator. */
export type TerminalLease = { token: string };

/** Reserves terminals for this phone's operations, permits purchases, and frees the terminals again. */
export type TerminalCoordinator = {
  acquire: (
    target: TerminalConfiguration,
    purpose: TerminalPurpose,
    intent?: TerminalPaymentIntent,
  ) => Promise<TerminalLease>;
  /** Asks for permission to send the purchase. Only "FIRST" grants it. */
  arm: (lease: TerminalLease, intent: TerminalPaymentIntent) => Promise<"FIRST" | "ALREADY_ARMED">;
  /** Frees the terminal. `attempt` is the one in the journal, or null after a probe. */
  release: (lease: TerminalLease, attempt: TerminalAttempt | null) => Promise<void>;
};
