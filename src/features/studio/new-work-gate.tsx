import type { ReactNode } from "react";
import { PermissionGate } from "@/ui/permission-gate";

/** Users without the permission `studio.create` can open an existing run, but not start a new one (`runId` null). */
export function NewWorkGate({ runId, children }: { runId: number | null; children: ReactNode }) {
  return runId === null ? <PermissionGate anyOf={["studio.create"]}>{children}</PermissionGate> : children;
}
