import { getStandardRole, isStandardRoleKey } from "@/domain/access/roles";

/**
 * Returns the title of the member's standard role. If `roleKey` is unknown or missing, as in memberships older than the
 * standard roles, returns a label for `role`.
 */
export function memberRoleLabel(role: string | null | undefined, roleKey?: string | null): string {
  if (isStandardRoleKey(roleKey)) return getStandardRole(roleKey)?.title ?? roleKey;
  if (role === "SUPER_ADMIN") return "سوپر ادمین";
  if (role === "OWNER") return "مالک";
  if (role === "STAFF") return "کارمند";
  return role ?? "";
}
