import { extendTailwindMerge } from "tailwind-merge";

/**
 * Joins style classes; of two that set the same thing the later one wins. The digit faces count as
 * fonts, and a new font size keeps the line height, which Persian needs.
 */
const merge = extendTailwindMerge({
  override: { conflictingClassGroups: { "font-size": [] } },
  extend: { classGroups: { "font-weight": [{ font: ["num", "num-medium", "num-bold"] }] } },
});

export function cn(...classes: (string | false | null | undefined)[]): string {
  return merge(...classes);
}
