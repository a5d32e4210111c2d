/*
 * Derives one status from a terminal's two state fields; archiving wins, even when `active` is
 * true.
 */
import type { BankTerminal } from "@/domain/terminals/records";

export const TERMINAL_STATUS_TEXT = { active: "فعال", inactive: "غیرفعال", archived: "بایگانی‌شده" };

export function terminalStatus({ active, archivedAt }: BankTerminal): keyof typeof TERMINAL_STATUS_TEXT {
  if (archivedAt) return "archived";
  return active ? "active" : "inactive";
}
