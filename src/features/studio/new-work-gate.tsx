import type { ReactNode } from "react";
import { PermissionGate } from "@/ui/permission-gate";

/** Whoever may only look at the studio can open what was made, and begins nothing new. */
export function NewWorkGate({ runId, children }: { runId: number | null; children: ReactNode }) {
  return runId === null ? <PermissionGate anyOf={["studio.create"]}>{children}</PermissionGate> : children;
}
