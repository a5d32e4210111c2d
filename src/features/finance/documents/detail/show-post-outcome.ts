import { showActionSuccess, showPendingApproval } from "../../kit/action-outcome";
import type { PostResult } from "../requests";

/** Tells the user whether the draft was posted, or remains a draft until a manager approves it. */
export function showPostOutcome({ status, message }: PostResult<unknown>) {
  if (status === "pending_approval") showPendingApproval(message);
  else showActionSuccess("سند قطعی شد", message);
}
