import type { BinaryStatus } from "@/core/reports/binary-status";

type UpdateState = {
  binaryBlocked: BinaryStatus["blocked"];
  binaryNudge: BinaryStatus["nudge"];
  criticalUpdatePending: boolean;
  /** Something is being recorded on the screen below. */
  isTransactional: boolean;
  dismissed: { critical: boolean; nudge: boolean };
};

/** Only a build that works no longer may interrupt a sale; what can be put off comes one after the other. */
export function chooseUpdateNotice(state: UpdateState): "blocked" | "critical" | "nudge" | null {
  if (state.binaryBlocked) return "blocked";
  if (state.isTransactional) return null;
  if (state.criticalUpdatePending && !state.dismissed.critical) return "critical";
  return state.binaryNudge && !state.dismissed.nudge ? "nudge" : null;
}
