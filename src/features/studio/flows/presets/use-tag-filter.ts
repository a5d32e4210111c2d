import { useState } from "react";
import { haptic } from "@/ui/haptic";
import { ALL_TAGS } from "../../samples/sample-tag-strip";
import type { StudioPresetItem } from "./preset-item";

type TagFilterOptions = {
  items: readonly StudioPresetItem[];
  /** Returns whether the current selection can stay when only these presets are shown. */
  keepsChoice: (shown: readonly StudioPresetItem[]) => boolean;
  onSelect: (id: string) => void;
};

/** Filters the presets by tag. If this hides the selected preset, the first one shown is selected instead. */
export function useTagFilter({ items, keepsChoice, onSelect }: TagFilterOptions) {
  const tags = [...new Set(items.flatMap((item) => item.tags))];
  const [chosen, setChosen] = useState(ALL_TAGS);
  const tag = tags.includes(chosen) ? chosen : ALL_TAGS;
  const withTag = (wanted: string) =>
    wanted === ALL_TAGS ? items : items.filter((item) => item.tags.includes(wanted));
  return {
    tags,
    tag,
    shown: withTag(tag),
    choose(next: string) {
      if (next === tag) return;
      haptic.selection();
      setChosen(next);
      const shown = withTag(next);
      if (shown.length > 0 && !keepsChoice(shown)) onSelect(shown[0].id);
    },
  };
}
