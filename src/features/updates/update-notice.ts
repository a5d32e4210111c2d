import type { BinaryStatus } from "@/core/reports/binary-status";

type UpdateState = {
  binaryBlocked: BinaryStatus["blocked"];
  binaryNudge: BinaryStatus["nudge"];
  criticalUpdatePending: boolean;
  /** Whether the user is recording something on the current screen, such as a sale. */
  isTransactional: boolean;
  dismissed: { critical: boolean; nudge: boolean };
};

/**
 * Returns the notice to show, or null. Only the notice about an unsupported build may interrupt a sale or similar work.
 * Notices that the user can dismiss are shown one at a time.
 */
export function chooseUpdateNotice(state: UpdateState): "blocked" | "critical" | "nudge" | null {
  if (state.binaryBlocked) return "blocked";
  if (state.isTransactional) return null;
  if (state.criticalUpdatePending && !state.dismissed.critical) return "critical";
  return state.binaryNudge && !state.dismissed.nudge ? "nudge" : null;
}
