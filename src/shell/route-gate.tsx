import type { ReactElement } from "react";
import { resolveRouteAccess } from "@/core/access/route-access";
import { PermissionGate } from "@/ui/permission-gate";

/**
 * Returns the `screenLayout` of a stack. Depending on the user's permissions for a screen, it shows that screen, a
 * loading screen or "no access". `prefix` is the folder of the stack's routes.
 */
export function routeGate(prefix?: string) {
  return ({ route, children }: { route: { name: string }; children: ReactElement }): ReactElement => {
    const rule = resolveRouteAccess(prefix ? `${prefix}/${route.name}` : route.name);
    return Array.isArray(rule) ? <PermissionGate anyOf={rule}>{children}</PermissionGate> : children;
  };
}
