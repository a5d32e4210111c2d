import { showActionSuccess, showPendingApproval } from "../../kit/action-outcome";
import type { PostResult } from "../requests";

/** A draft that waits for a manager is still a draft, and the user is told so. */
export function showPostOutcome({ status, message }: PostResult<unknown>) {
  if (status === "pending_approval") showPendingApproval(message);
  else showActionSuccess("سند قطعی شد", message);
}
