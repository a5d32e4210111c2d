import { PARTY_ROLE_LABELS } from "@/domain/accounting/codes";
import { toPersianNumber } from "@/domain/dates/finance-labels";

export function partyRolesLabel(roles: readonly string[] = []): string {
  return roles
    .map((role) => PARTY_ROLE_LABELS[role])
    .filter(Boolean)
    .join(" · ");
}

/** The line under a party's name: its mobile number and its roles, in the order of the arguments. */
export const partyContactLine = (...parts: (string | null | undefined)[]) =>
  toPersianNumber(parts.filter(Boolean).join(" · "));
