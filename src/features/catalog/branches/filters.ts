/*
 * Holds the choices of the branch filters and applies them together with the search text; a branch
 * must pass all three checks. The search also looks at the parent's name, so searching for a
 * parent can find its children too.
 */
import { matches } from "@/domain/text/search";
import type { Branch } from "@/records/branches/api";

export const LEVEL_OPTIONS = [
  { value: "all", label: "همه سطوح" },
  { value: "root", label: "اصلی" },
  { value: "child", label: "زیرمجموعه" },
];

export const CHANNEL_OPTIONS = [
  { value: "all", label: "همه کانال‌ها" },
  { value: "IN_PERSON", label: "فروش حضوری" },
  { value: "WEBSITE", label: "فروش آنلاین" },
  { value: "none", label: "بدون کانال فروش" },
];

export type BranchFilters = { search: string; level: string; channel: string };

/**
 * The level check compares two booleans. For "child" the left one is false, so a branch passes
 * when its `parentId` is not null.
 */
export function filterBranches(
  branches: readonly Branch[],
  { search, level, channel }: BranchFilters,
): Branch[] {
  return branches.filter(
    (branch) =>
      matches(search, branch.name, branch.address, branch.parent?.name) &&
      (level === "all" || (level === "root") === (branch.parentId === null)) &&
      sellsThrough(branch, channel),
  );
}

/** Inactive points of sale count as well, because they are only switched off for now. */
function sellsThrough({ pointOfSales }: Branch, channel: string): boolean {
  if (channel === "all") return true;
  if (channel === "none") return pointOfSales.length === 0;
  return pointOfSales.some(({ type }) => type === channel);
}
