import { useState } from "react";
import { haptic } from "@/ui/haptic";
import { ALL_TAGS } from "../../samples/sample-tag-strip";
import type { StudioPresetItem } from "./preset-item";

type TagFilterOptions = {
  items: readonly StudioPresetItem[];
  /** Whether the choice stays, whatever is shown. */
  keepsChoice: (shown: readonly StudioPresetItem[]) => boolean;
  onSelect: (id: string) => void;
};

/** Shows the presets of one tag. A choice that goes out of sight gives way to the first one that is shown. */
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
