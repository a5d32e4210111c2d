import type { ReactNode } from "react";
import { usePermissions } from "@/core/access/permission-checks";
import { useBusinessStore } from "@/core/session/business-store";
import type { PermissionKey } from "@/domain/access/permission-records";
import { AppLoadingScreen } from "./app-loading-screen";
import { NoAccessScreen } from "./no-access-screen";

/**
 * Shows the screen to users who have any of these permissions. If no business is selected, or if the permissions failed
 * to load and none are stored, everyone sees the screen, and the server decides what the user may do.
 */
export function PermissionGate({
  anyOf,
  children,
}: {
  anyOf: readonly PermissionKey[];
  children: ReactNode;
}) {
  const { ready, unknown, canAny } = usePermissions();
  const hasBusiness = useBusinessStore((state) => state.currentBusinessId !== null);
  if (!hasBusiness || unknown) return children;
  if (!ready) return <AppLoadingScreen />;
  if (canAny(anyOf)) return children;
  return <NoAccessScreen permission={anyOf.length === 1 ? anyOf[0] : undefined} />;
}
