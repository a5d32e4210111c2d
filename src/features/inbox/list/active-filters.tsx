import X from "lucide-react-native/icons/x";
import { Pressable, View } from "react-native";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import type { TagsById } from "../tags/tag-chips";
import { type FilterValue, toggled } from "./filter-value";

type ActiveFiltersProps = {
  value: FilterValue;
  tagsById: TagsById;
  onChange: (value: FilterValue) => void;
};

/** Chips for the active tag and "needs reply" filters. Tapping a chip removes its filter. */
export function ActiveFilters({ value, tagsById, onChange }: ActiveFiltersProps) {
  const { needsReply, tagIds } = value;
  if (!needsReply && tagIds.length === 0) return null;
  return (
    <View className="flex-row-reverse flex-wrap gap-2 px-4 pb-2">
      {needsReply ? (
        <FilterChip label="منتظر پاسخ" onPress={() => onChange({ ...value, needsReply: false })} />
      ) : null}
      {tagIds.map((id) => (
        <FilterChip
          key={id}
          label={tagsById.get(id)?.name ?? "برچسب"}
          onPress={() => onChange({ ...value, tagIds: toggled(tagIds, id) })}
        />
      ))}
    </View>
  );
}

const FilterChip = ({ label, onPress }: { label: string; onPress: () => void }) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={`برداشتن فیلتر ${label}`}
    hitSlop={6}
    onPress={onPress}
    className="h-8 max-w-full flex-row-reverse items-center gap-1.5 rounded-full bg-accent-soft px-3 active:opacity-70"
  >
    <Text numberOfLines={1} className="shrink font-medium text-[12px] text-accent-soft-foreground">
      {label}
    </Text>
    <Icon as={X} size={ICON_SIZE.xs} color="accentSoftForeground" />
  </Pressable>
);
