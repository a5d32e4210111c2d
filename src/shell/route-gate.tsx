import type { ReactElement } from "react";
import { resolveRouteAccess } from "@/core/access/route-access";
import { PermissionGate } from "@/ui/permission-gate";

/** The layout that a stack puts around each of its screens: open, loading, or "no access". */
export function routeGate(prefix?: string) {
  return ({ route, children }: { route: { name: string }; children: ReactElement }): ReactElement => {
    const rule = resolveRouteAccess(prefix ? `${prefix}/${route.name}` : route.name);
    return Array.isArray(rule) ? <PermissionGate anyOf={rule}>{children}</PermissionGate> : children;
  };
}
