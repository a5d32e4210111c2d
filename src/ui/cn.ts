import { extendTailwindMerge } from "tailwind-merge";

/**
 * Joins class names; if two set the same property, the later one wins. That includes the app's fonts with Persian
 * digits (`font-num` …). A new font size does not reset the line height, which Persian text needs.
 */
const merge = extendTailwindMerge({
  override: { conflictingClassGroups: { "font-size": [] } },
  extend: { classGroups: { "font-weight": [{ font: ["num", "num-medium", "num-bold"] }] } },
});

export function cn(...classes: (string | false | null | undefined)[]): string {
  return merge(...classes);
}
