import type { TerminalAttempt } from "@/domain/terminals/attempt";
import type { TerminalConfiguration, TerminalPaymentIntent } from "@/domain/terminals/intent";

type TerminalPurpose = "PAYMENT" | "RECOVERY" | "PROBE";

/** The right to use one terminal for one operation. The engine hands it back without looking inside. */
export type TerminalLease = { token: string };

/** Whoever decides which phone may use a terminal, and learns what came of it. */
export type TerminalCoordinator = {
  acquire: (
    target: TerminalConfiguration,
    purpose: TerminalPurpose,
    intent?: TerminalPaymentIntent,
  ) => Promise<TerminalLease>;
  /** Only after "FIRST" may the purchase leave the phone. */
  arm: (lease: TerminalLease, intent: TerminalPaymentIntent) => Promise<"FIRST" | "ALREADY_ARMED">;
  /** The attempt as journalled, or null after a probe. */
  release: (lease: TerminalLease, attempt: TerminalAttempt | null) => Promise<void>;
};
