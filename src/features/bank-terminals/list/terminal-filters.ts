/*
 * Builds the options of the list's filters and applies the chosen values to the terminals. Option
 * values are strings that the filter function compares with the terminal's fields, so an option
 * and its comparison must change together.
 */
import { bankTerminalProviderName } from "@/domain/terminals/profiles";
import type { BankTerminal } from "@/domain/terminals/records";
import { matches } from "@/domain/text/search";
import { terminalStateLabel } from "../kit/state-labels";
import { TERMINAL_STATUS_TEXT, terminalStatus } from "../terminal-status";

type Branch = { id: number; name: string };

/**
 * "CURRENT" and "ALL" are choices of the filter, not states of a terminal. The other values must
 * equal a terminal status once in lower case, as `isInStatus` compares them that way.
 */
export const STATUS_OPTIONS = [
  { value: "CURRENT", label: "بایگانی‌نشده" },
  { value: "ALL", label: "همه وضعیت‌ها" },
  { value: "ACTIVE", label: TERMINAL_STATUS_TEXT.active },
  { value: "INACTIVE", label: TERMINAL_STATUS_TEXT.inactive },
  { value: "ARCHIVED", label: TERMINAL_STATUS_TEXT.archived },
];

export const ACCESS_OPTIONS = [
  { value: "", label: "همه دسترسی‌ها" },
  ...["SHARED", "DEDICATED"].map((mode) => ({ value: mode, label: terminalStateLabel(mode) })),
];

/**
 * The id becomes a string here, and `filterTerminals` converts `branchId` likewise before
 * comparing.
 */
export const branchOptions = (branches: readonly Branch[]) => [
  { value: "", label: "همه شعب" },
  ...branches.map(({ id, name }) => ({ value: String(id), label: name })),
];

/**
 * The set leaves one option per provider, in order of first appearance.
 */
export const providerOptions = (terminals: readonly BankTerminal[]) => [
  { value: "", label: "همه ارائه‌دهندگان" },
  ...[...new Set(terminals.map(({ currentRevision }) => currentRevision.provider))].map((provider) => ({
    value: provider,
    label: bankTerminalProviderName(provider),
  })),
];

/**
 * An empty string means no restriction. Status has no empty value: its default hides archived
 * terminals.
 */
export const NO_TERMINAL_FILTERS = { status: "CURRENT", branch: "", provider: "", access: "" };
export type TerminalFilters = typeof NO_TERMINAL_FILTERS;

const isInStatus = (terminal: BankTerminal, status: string) => {
  const own = terminalStatus(terminal);
  return status === "ALL" || (status === "CURRENT" ? own !== "archived" : own === status.toLowerCase());
};

/** Returns the terminals that match the search and the filters, in the server's order. */
export function filterTerminals(
  terminals: readonly BankTerminal[],
  branches: readonly Branch[],
  { search, status, branch, provider, access }: TerminalFilters & { search: string },
) {
  return terminals.filter((terminal) => {
    const { name, currentRevision: revision, settlementReference, branchId, ownership } = terminal;
    const words = [
      name,
      revision.terminalId,
      revision.serialNumber,
      revision.merchantId,
      revision.host,
      settlementReference,
      bankTerminalProviderName(revision.provider),
      branches.find(({ id }) => id === branchId)?.name,
    ];
    // All conditions must hold, and an empty filter passes at once. A terminal without ownership
    // fails any access filter, so it shows up only when access is empty.
    return (
      matches(search, ...words) &&
      (!branch || String(branchId) === branch) &&
      (!provider || revision.provider === provider) &&
      (!access || ownership?.mode === access) &&
      isInStatus(terminal, status)
    );
  });
}
