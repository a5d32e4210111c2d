import { extendTailwindMerge } from "tailwind-merge";

/**
 * Differs from plain `tailwind-merge` in two ways. The app's fonts with Persian digits (`font-num` …) and other font
 * classes (`font-bold` …) replace each other. A font size keeps an earlier line height, which Persian text needs.
 */
const merge = extendTailwindMerge({
  override: { conflictingClassGroups: { "font-size": [] } },
  extend: { classGroups: { "font-weight": [{ font: ["num", "num-medium", "num-bold"] }] } },
});

/** Joins class names. If two set the same property, the later one wins. */
export function cn(...classes: (string | false | null | undefined)[]): string {
  return merge(...classes);
}
