import { useMemo } from "react";
import type { PermissionKey } from "@/domain/access/permission-records";
import { useBusinessId, useBusinessStore } from "../session/business-store";
import { useAccessStore } from "./access-store";
import { matchHref, resolveRouteAccess } from "./route-access";

type Keys = readonly PermissionKey[];
type AccessState = Pick<ReturnType<typeof useAccessStore.getState>, "businessId" | "permissions" | "status">;

/** Ignores stored permissions if they belong to a business other than the current one. */
function viewOf({ businessId, permissions, status }: AccessState, currentBusinessId: string | null) {
  const held = currentBusinessId !== null && businessId === currentBusinessId ? permissions : null;
  return { held, unknown: !held && status === "error" };
}

/** `unknown`: true if loading failed and no permissions are stored. Most screens then open, and the server decides. */
export function usePermissions() {
  const currentBusinessId = useBusinessId();
  const access = useAccessStore();
  const { held, unknown } = viewOf(access, currentBusinessId);
  return useMemo(() => {
    const granted = new Set<PermissionKey>(held);
    const can = (key: PermissionKey) => granted.has(key);
    return { ready: held !== null, unknown, can, canAny: (keys: Keys) => keys.some(can) };
  }, [held, unknown]);
}

export function useCan(key: PermissionKey): boolean {
  return usePermissions().can(key);
}

export function useRouteAccess() {
  const { ready, unknown, canAny } = usePermissions();
  return useMemo(() => {
    const canOpen = (routeName: string) => {
      const rule = resolveRouteAccess(routeName);
      return !Array.isArray(rule) || unknown || (ready && canAny(rule));
    };
    return { ready, canOpen };
  }, [ready, unknown, canAny]);
}

/** For code outside components. Also returns true if loading the permissions failed and none are stored. */
export function holdsAnyPermission(keys: Keys): boolean {
  const { held, unknown } = viewOf(useAccessStore.getState(), useBusinessStore.getState().currentBusinessId);
  return held ? keys.some((key) => held.includes(key)) : unknown;
}

/** `href` may have a query string, and parameter names in place of values, as in `/orders/[orderId]`. */
export function canOpenHref(href: string): boolean {
  const rule = matchHref(href);
  return !Array.isArray(rule) || holdsAnyPermission(rule);
}
