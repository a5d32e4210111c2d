import { getStandardRole, isStandardRoleKey } from "@/domain/access/roles";

/** Returns the title of a standard role. Memberships older than the standard roles have only a `role` text. */
export function memberRoleLabel(role: string | null | undefined, roleKey?: string | null): string {
  if (isStandardRoleKey(roleKey)) return getStandardRole(roleKey)?.title ?? roleKey;
  if (role === "SUPER_ADMIN") return "سوپر ادمین";
  if (role === "OWNER") return "مالک";
  if (role === "STAFF") return "کارمند";
  return role ?? "";
}
